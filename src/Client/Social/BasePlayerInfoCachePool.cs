namespace Common;

/// <summary>
/// Caches information about players, by player and type. A request is answered from the cache if that is recent enough.
/// Otherwise it is queued for the server. Subclasses send the requests and store the answers.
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

    /// <summary>The queued players, and whether a request for each has been sent.</summary>
    protected readonly Dictionary<long, bool> m_UserInfoReqDict = [];

    protected string m_Name = "";

    static long Now => GameTime.Time;

    /// <summary>Also called after a reconnect. Since pending answers have been lost, their requests are sent again.</summary>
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

    /// <summary>Pending requests are never answered.</summary>
    public void DeInit()
    {
        OnDeInit();
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        UnregistAckImpl();
        m_UserInfoCaches.Clear();
        m_InfoResponders.Clear();
        m_UserInfoReqDict.Clear();
    }

    /// <summary>Calls back with the information if the server knows the player. Returns an id for <see cref="CancelResponder"/>.</summary>
    /// <param name="forceUpdate">Whether to ask the server even if the cache is recent.</param>
    /// <param name="isPreUseCache">
    /// Whether to call back at once with the cached value, or null if there is none, and later with the new one. Only used with
    /// <paramref name="forceUpdate"/>.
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

    /// <summary>Returns the cached value, regardless of its age.</summary>
    /// <param name="requestFailed">True if the cache contains null for this player.</param>
    public T? GetCacheInfo<T>(long playerId, out bool requestFailed) where T : class
    {
        var cached = SearchCache(playerId, typeof(T));
        var info = cached?.CachedInfos[typeof(T)] as T;
        requestFailed = cached != null && info == null;
        return info;
    }

    /// <summary>Removes a player from the cache after a change, so that the next request asks the server.</summary>
    public void Invalidate(long playerId) => m_UserInfoCaches.RemoveAll(item => item.PlayerId == playerId);

    /// <summary>Removes the callback. The request is still sent to the server.</summary>
    /// <param name="verificationPlayerID">The player that the request should be about; <see cref="InvalidPlayerID"/> if the caller doesn't
    /// know.</param>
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

    /// <summary>Returns locally available information about the player themselves.</summary>
    protected virtual bool InternalGetSelfInfo(Type infoType, out object? info)
    {
        info = null;
        return false;
    }

    /// <summary>
    /// Called once per second. Sends a separate request for each player, who leaves the queue a second later, even without an answer.
    /// Pools that combine requests override this, and only remove players when their information arrives.
    /// </summary>
    protected virtual void Update(float deltaTime)
    {
        if (m_UserInfoReqDict.Count == 0) return;

        foreach (var (playerId, isRequested) in m_UserInfoReqDict.ToArray())
        {
            if (isRequested)
            {
                m_UserInfoReqDict.Remove(playerId);
                continue;
            }

            m_UserInfoReqDict[playerId] = true;
            SendRequestImpl(playerId);
        }
    }

    /// <summary>
    /// For pools that request many players at once. Marks the returned players as requested. Returns null if none are waiting.
    /// </summary>
    protected List<long>? TakeUnrequested(int maxCount = int.MaxValue)
    {
        if (!m_UserInfoReqDict.ContainsValue(false)) return null;

        List<long> players = [.. m_UserInfoReqDict.Where(request => !request.Value).Select(request => request.Key).Take(maxCount)];
        foreach (long id in players) m_UserInfoReqDict[id] = true;
        return players;
    }

    /// <summary>Stores an answer, and calls back all requests for this player and <paramref name="type"/>.</summary>
    protected void UpdateUserInfoCache(long playerId, Type type, params IEnumerable<(Type Type, object? Info)> infoList)
    {
        var item = m_UserInfoCaches.Find(cached => cached.PlayerId == playerId) ?? AddToCache(playerId);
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

    /// <summary>Answers all requests for this player and type, latest first.</summary>
    protected void RespondRequests(UserInfoCacheItem cacheItem, long playerId, Type infoType)
    {
        foreach (var responder in Enumerable.Reverse(SearchResponders(playerId, infoType)))
        {
            // Skip requests that were cancelled by an earlier callback.
            if (m_InfoResponders.Remove(responder))
                RespondRequestWithType(cacheItem, responder);
        }
    }

    protected static void RespondRequestWithType(UserInfoCacheItem cacheItem, InfoResponder responder, Type? infoType = null) =>
        responder.Handler(cacheItem.CachedInfos.GetValueOrDefault(infoType ?? responder.InfoType));

    /// <summary>Adds a player to the cache. If it is full, removes another one first.</summary>
    UserInfoCacheItem AddToCache(long playerId)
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

        /// <summary>Information by type; null if an answer contained none.</summary>
        public Dictionary<Type, object?> CachedInfos { get; } = [];

        /// <summary>Whether the information about the player is outdated. An answer of any type refreshes all types.</summary>
        public bool Expired => Now - LastUpdateTime >= CacheExpiredTime;
    }
}
