namespace Common;

/// <summary>
/// What is known of other players, by player and type of information. A request is answered from the cache while that is fresh;
/// else it waits, and the server is asked within a second. A subclass sends the requests and stores the answers.
/// </summary>
public abstract class BasePlayerInfoCachePool
{
    public const int InvalidResponerID = -1;
    public const int InvalidPlayerID = 0;
    public const int CacheSize = 50;

    /// <summary>In milliseconds.</summary>
    public const int CacheExpiredTime = 60000;

    static int idCounter = -1;

    protected readonly List<UserInfoCacheItem> m_UserInfoCaches = new(CacheSize);
    protected readonly List<InfoResponder> m_InfoResponders = [];

    /// <summary>The queued players, and whether the server has been asked about each.</summary>
    protected readonly Dictionary<long, bool> m_UserInfoReqDict = [];

    protected string m_Name = "";

    static long Now => GameTime.Time;

    /// <summary>Runs again after a reconnect: the answers that were under way are lost, so the server is asked anew.</summary>
    public void Init(string? name = null)
    {
        m_Name = string.IsNullOrEmpty(name) ? GetType().Name : name;
        m_UserInfoCaches.Clear();
        m_UserInfoReqDict.Clear();
        foreach (var waiting in m_InfoResponders) m_UserInfoReqDict[waiting.PlayerID] = false;

        RegistAckImpl();
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, Update);
        OnInit();
    }

    /// <summary>Waiting requests are never answered.</summary>
    public void DeInit()
    {
        OnDeInit();
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        UnregistAckImpl();
        m_UserInfoCaches.Clear();
        m_InfoResponders.Clear();
        m_UserInfoReqDict.Clear();
    }

    /// <summary>The callback gets null if the server knows nothing. Gives an id for <see cref="CancelResponder"/>.</summary>
    /// <param name="forceUpdate">Asks the server however fresh the cache is.</param>
    /// <param name="isPreUseCache">
    /// Calls back at once with what is cached, and again later. It only matters with <paramref name="forceUpdate"/>.
    /// </param>
    public int RequestInfo<T>(long playerId, Action<T?>? onGetInfo, bool forceUpdate = false, bool isPreUseCache = false) where T : class
    {
        if (onGetInfo == null) return InvalidResponerID;
        if (playerId == LPlayer.I.PlayerID && InternalGetSelfInfo(typeof(T), out var own))
        {
            onGetInfo(own as T);
            return InvalidResponerID;
        }

        var responder = new InfoResponder(++idCounter, playerId, typeof(T), info => onGetInfo(info as T));
        var cached = SearchCache(playerId, typeof(T));
        if (!forceUpdate && cached is { Expired: false })
        {
            cached.LastVisitTime = Now;
            RespondRequestWithType(cached, responder);
        }
        else
        {
            if (forceUpdate && isPreUseCache) responder.Handler(cached?.CachedInfos[typeof(T)]);
            SendRequest(responder);
        }

        return responder.ID;
    }

    /// <summary>Reads the cache only, however old it is.</summary>
    /// <param name="requestFailed">The server was asked and knew nothing.</param>
    public T? GetCacheInfo<T>(long playerId, out bool requestFailed) where T : class
    {
        var cached = SearchCache(playerId, typeof(T));
        var info = cached?.CachedInfos[typeof(T)] as T;
        requestFailed = cached != null && info == null;
        return info;
    }

    /// <summary>Something about the player has changed, so the next request asks the server.</summary>
    public void Forget(long playerId) => m_UserInfoCaches.RemoveAll(item => item.PlayerId == playerId);

    /// <summary>The callback won't be called; the server is asked all the same.</summary>
    /// <param name="verificationPlayerID">Whom the request should be about; <see cref="InvalidPlayerID"/> if the caller no longer
    /// knows.</param>
    public void CancelResponder(int responderID, long verificationPlayerID)
    {
        if (m_InfoResponders.Find(waiting => waiting.ID == responderID) is not { } responder) return;

        if (verificationPlayerID != InvalidPlayerID && responder.PlayerID != verificationPlayerID)
            D.Error("BasePlayerInfoCachePool.CancelResponder {0} -> {1}({2})", responderID, responder.PlayerID, verificationPlayerID);
        m_InfoResponders.Remove(responder);
    }

    protected abstract void SendRequestImpl(long playerID);
    protected abstract void RegistAckImpl();
    protected abstract void UnregistAckImpl();
    protected virtual void OnInit() { }
    protected virtual void OnDeInit() { }

    /// <summary>What is known of the player himself without asking.</summary>
    protected virtual bool InternalGetSelfInfo(Type infoType, out object? info)
    {
        info = null;
        return false;
    }

    /// <summary>Called once a second. A player leaves the queue one step after being asked about, answered or not.</summary>
    protected virtual void Update(float deltaTime)
    {
        if (m_UserInfoReqDict.Count == 0) return;

        foreach (var (playerId, asked) in m_UserInfoReqDict.ToArray())
        {
            if (asked)
            {
                m_UserInfoReqDict.Remove(playerId);
                continue;
            }

            m_UserInfoReqDict[playerId] = true;
            SendRequestImpl(playerId);
        }
    }

    /// <summary>
    /// For pools that ask about many players at once: marks them as asked about, until an answer names them. Null if nobody waits.
    /// </summary>
    protected List<long>? TakeUnasked(int most = int.MaxValue)
    {
        if (!m_UserInfoReqDict.ContainsValue(false)) return null;

        List<long> players = [.. m_UserInfoReqDict.Where(request => !request.Value).Select(request => request.Key).Take(most)];
        foreach (long id in players) m_UserInfoReqDict[id] = true;
        return players;
    }

    /// <summary>Stores an answer, and calls those who wait for this player and <paramref name="type"/>.</summary>
    protected void UpdateUserInfoCache(long playerId, Type type, params IEnumerable<(Type Type, object? Info)> infoList)
    {
        var item = m_UserInfoCaches.Find(cached => cached.PlayerId == playerId) ?? Admit(playerId);
        item.LastUpdateTime = Now;
        foreach (var (infoType, info) in infoList) item.CachedInfos[infoType] = info;
        RespondRequests(item, playerId, type);
    }

    protected void SendRequest(InfoResponder handler)
    {
        m_UserInfoReqDict.TryAdd(handler.PlayerID, false);
        m_InfoResponders.Add(handler);
    }

    protected UserInfoCacheItem? SearchCache(long playerId, Type infoType) =>
        m_UserInfoCaches.Find(item => item.PlayerId == playerId && item.CachedInfos.ContainsKey(infoType));

    protected List<InfoResponder> SearchResponders(long playerId, Type infoType) =>
        m_InfoResponders.FindAll(responder => responder.PlayerID == playerId && responder.InfoType == infoType);

    /// <summary>Answers all who wait for this part of a player's card, the latest first.</summary>
    protected void RespondRequests(UserInfoCacheItem cacheItem, long playerId, Type infoType)
    {
        foreach (var responder in Enumerable.Reverse(SearchResponders(playerId, infoType)))
        {
            // A callback may have cancelled others.
            if (m_InfoResponders.Remove(responder))
                RespondRequestWithType(cacheItem, responder);
        }
    }

    protected static void RespondRequestWithType(UserInfoCacheItem cacheItem, InfoResponder responder, Type? infoType = null) =>
        responder.Handler(cacheItem.CachedInfos.GetValueOrDefault(infoType ?? responder.InfoType));

    /// <summary>In a full cache, whoever was looked at longest ago makes room.</summary>
    UserInfoCacheItem Admit(long playerId)
    {
        if (m_UserInfoCaches.Count >= CacheSize)
            m_UserInfoCaches.Remove(m_UserInfoCaches.MinBy(item => item.LastVisitTime)!);

        var admitted = new UserInfoCacheItem(playerId) { LastVisitTime = Now };
        m_UserInfoCaches.Add(admitted);
        return admitted;
    }

    protected sealed record InfoResponder(int ID, long PlayerID, Type InfoType, Action<object?> Handler);

    protected sealed class UserInfoCacheItem(long playerId)
    {
        public long PlayerId => playerId;
        public long LastVisitTime { get; set; }
        public long LastUpdateTime { get; set; }

        /// <summary>A null entry is an answer without information.</summary>
        public Dictionary<Type, object?> CachedInfos { get; } = [];

        /// <summary>Whether all that is known of the player is too old. An answer of any type makes all types fresh.</summary>
        public bool Expired => Now - LastUpdateTime >= CacheExpiredTime;
    }
}
