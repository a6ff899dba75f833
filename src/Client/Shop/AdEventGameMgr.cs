using Game.Level;
using Game.Sprite.Fight;

namespace Logic;

/// <summary>
/// Offers for the field: the server makes them, the player takes or leaves them, and what was taken lasts for some levels.
/// </summary>
public sealed class AdEventGameMgr : SessionIns<AdEventGameMgr>
{
    const int CoinMonster = 1000007, GiftMonster = 1000008;
    const float CloudSeconds = 1;

    readonly Dictionary<int, int> eventIdCountDic = [];

    /// <summary>The look that an offer has lent to the field, and the player's own.</summary>
    (int Lent, int Own)? scene;

    /// <summary>Whether the clouds that came last hid a change of scene, not a login.</summary>
    public bool changeSceneRet;

    /// <summary>The offer's row; 0 for none. It waits until the player looks at the chapter.</summary>
    public int WaitingOffer { get; set; }

    /// <summary>Whether the player has taken the last offer.</summary>
    public bool IsSucceedAd { get; private set; }

    static AdEventGameData Current => AdEventGameData.I;

    static bool IsHelpSpeeding => LAllianceHelp.I.CurState == UnionHelpState.SpeedUping;

    public void InitData()
    {
        MessageMgr.RegisterMsg<AdEventNtf>(this, notice => OnOffered(notice.CfgId));
        MessageMgr.RegisterMsg<AdEventEndAck>(this, OnEnded);
        MessageMgr.RegisterMsg<AdEventAck>(this, OnList);
        MessageMgr.RegisterMsg<AdEventCostAck>(this, OnPaid);
        MessageMgr.Send(new AdEventReq());
    }

    /// <summary>Shows an offer on the main screen in place of the last; 0 takes that back.</summary>
    public void Offer(int cfgId)
    {
        WaitingOffer = cfgId;
        EventMgr.FireEvent(TEventType.FieldOfferChanged);
    }

    /// <summary>Takes an offer by paying for it.</summary>
    public void OnAdEventCostReq(int cfgId) => MessageMgr.Send(new AdEventCostReq { cfgId = cfgId });

    /// <summary>Tells the server that the offer was taken or left, or what has become of its monsters.</summary>
    public void OnAdEventEndReq(int cfgId, bool succeed, int type, int param)
    {
        Current.Cfg = CH<CEvents>.I(cfgId);
        if (Current.Cfg == null) return;

        IsSucceedAd = succeed;
        var answer = new AdEventEndReq { cfgId = cfgId, succ = succeed, param = param };

        // The server must not believe that the player is in the field while he waits for its word.
        if (succeed && type == (int)AdEventEnum.challengeGame)
            Deliveries.I.Send(answer, isKept: false);
        else
            MessageMgr.Send(answer);
        if (!succeed) Current.Cfg = null;
    }

    /// <summary>Takes away one of the offer's uses.</summary>
    public void UpdateEventDic(int cfgID)
    {
        if (eventIdCountDic.ContainsKey(cfgID)) eventIdCountDic[cfgID]--;
    }

    public bool CheckEventDic(int cfgId) => eventIdCountDic.GetValueOrDefault(cfgId) > 0;

    /// <summary>Called when one of the offer's monsters has fallen.</summary>
    public void CheckRewardEvent()
    {
        if (Current.CheckEventState(AdEventEnum.GetProp))
            ShopMgr.I.OnMakeRewardReq(Current.Cfg!.Param2, rewards => UIHelper.ShowFlyEffect(rewards));
        else if (Current.CheckEventState(AdEventEnum.SummonCoinEnemy))
            Fly(ConfigID.VM_Gold, 1);
    }

    /// <summary>Called when a level has ended, and with it perhaps what the player had taken.</summary>
    public void CheckOrClearAdEvent()
    {
        // Nobody joins a boss, and after him the visit is over.
        if (LevelGameData.I.IsNextBossGameLevel) Offer(0);
        if (!Current.CheckAdEventIsOver() || Current.Cfg is not { } row) return;

        switch ((AdEventEnum)row.Type)
        {
            case AdEventEnum.SummonCoinEnemy or AdEventEnum.GetProp:
                OnAdEventEndReq(row.Id, succeed: true, row.Type, GameLevelManager.I.GetLevel()?.GetAdEventAddCountReward() ?? 0);
                Current.OriginAddMonsterCount = 0;
                break;
            case AdEventEnum.SummonHero:
                SummonHero(row.Param1, addOrDestroy: false);
                break;
            case AdEventEnum.JumpOffImmediately:
                LevelGameData.I.NextGameLevel();
                break;
            case AdEventEnum.SpeedGame:
                AdEventSpeedUp(0, isReset: true);
                break;
            case AdEventEnum.ChangeScene:
                BehindClouds(ReturnScene);
                break;
        }

        Current.Cfg = null;
    }

    public void GetProp(int addCount) => AddMonsters(GiftMonster, addCount);

    public void SummonCoinEnemy(int addCount) => AddMonsters(CoinMonster, addCount);

    /// <summary>Lends the field a hero, or takes him back.</summary>
    public void SummonHero(int heroId, bool addOrDestroy) => GameLevelManager.I.Hero?.CreatTemporaryHero(heroId, addOrDestroy);

    /// <summary>While the alliance's help speeds the field up, an offer can't.</summary>
    public void AdEventSpeedUp(int offset, bool isReset)
    {
        if (isReset || !IsHelpSpeeding) SpeedGame(offset, isReset);
    }

    public void SpeedGame(int offset, bool isReset)
    {
        Current.OriginTimes = isReset ? 1 : offset + 1;
        GameLevelManager.I.GetLevel()?.UpdateMonsterInfo(PropTypeEnum.MONSTER_MOVE_SPEED);
        GameLevelManager.I.Soldier?.UpdateSoldierInfo(PropTypeEnum.SOLDIER_ATTACK_SPEED_ADD);
        GameLevelManager.I.Hero?.UpdateHeroMoveAndShootSpeed();
        GameLevelManager.I.Summon?.UpdateMoveAndShootSpeed();
        GameInstance.Home.Alive?.homeDragon.UpdateDragon();
    }

    /// <summary>Lends the field another look.</summary>
    public void ChangeScene(int sceneID)
    {
        scene = (sceneID, SceneInUse);
        BehindClouds(() =>
        {
            if (scene is { } skins) ShopSkinMgr.I.SetInternerSkin(skins.Lent);
        });
    }

    /// <summary>Gives the field its own look back, unless the player has chosen another one meanwhile.</summary>
    public void ReturnScene()
    {
        if (scene is { } skins && SceneInUse == skins.Lent) ShopSkinMgr.I.SetInternerSkin(skins.Own);
        scene = null;
    }

    static int SceneInUse => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.id ?? 0;

    static void BehindClouds(Action change)
    {
        CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.HideOpen, openShop: false);
        NTimer.CountDown(CloudSeconds, change);
    }

    static void AddMonsters(int monsterId, int count)
    {
        Current.OriginAddMonsterCount = count;
        Current.OriginAddMonsterID = monsterId;
        GameLevelManager.I.GetLevel()?.AddMonsterByAdEvent(monsterId);
    }

    static void OnPaid(AdEventCostAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.AdEventGame, answer.cfgId);
    }

    static void Fly(int id, long count) => UIHelper.ShowFlyEffect([new TypIDVal { typ = AssetType.Vm, ID = id, val = count }]);

    void OnList(AdEventAck answer)
    {
        foreach (var offer in answer.events) eventIdCountDic[offer.cfgId] = offer.limitCnt;
    }

    /// <summary>Levels may end before the player looks at it, so nothing counts until it is taken.</summary>
    void OnOffered(int cfgId)
    {
        if (CH<CEvents>.I(cfgId) is not { } row) return;

        if (row.Type == (int)AdEventEnum.SpeedGame && IsHelpSpeeding)
            OnAdEventEndReq(cfgId, succeed: false, row.Type, 0);
        else
            Offer(cfgId);
    }

    /// <summary>Called when the server has agreed to what the player has taken. What needs its word begins here.</summary>
    void OnEnded(AdEventEndAck answer)
    {
        if (answer.err != ErrCodeSuccess || !IsSucceedAd || Current.Cfg is not { } row) return;

        switch ((AdEventEnum)row.Type)
        {
            case AdEventEnum.challengeGame:
                FieldVisit.I.Enter();
                break;
            case AdEventEnum.SpeedGame:
                // The alliance's help may have begun since the offer was made. It makes way for what was taken.
                SpeedGame(row.Param1, isReset: false);
                break;
            case AdEventEnum.ChangeScene:
                ChangeScene(row.Param1);
                break;
            case AdEventEnum.SummonHero:
                SummonHero(row.Param1, addOrDestroy: true);
                break;
            case AdEventEnum.JumpOffImmediately:
                Current.IsJumpLevel = true;
                FightManager.I.LevelEnd(isWin: true);
                break;
        }
    }
}
