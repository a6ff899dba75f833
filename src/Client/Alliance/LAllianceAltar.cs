namespace Logic;

/// <summary>The altars on the alliance's land: how many there are of each kind, and what can be collected there.</summary>
public sealed class LAllianceAltar : SessionIns<LAllianceAltar>
{
    /// <summary>How long the player has to wait before collecting again, in milliseconds.</summary>
    const long Pause = 600_000;

    /// <summary>True until the player opens the list of the alliance's territory, which includes the altars.</summary>
    public bool OnceRedPoint { get; set; } = true;

    /// <summary>How many altars there are of each kind, by its row.</summary>
    public Dictionary<int, int> Altars { get; private set; } = [];

    public List<TypIDVal> Assets { get; private set; } = [];

    /// <summary>Set when the player collects: the time at which they can do so again, in milliseconds.</summary>
    public long LastRecieveCollectTime { get; set; }

    public bool CanCollect => LastRecieveCollectTime < GameTime.Time && Assets.Sum(asset => asset.val) > 0;

    /// <summary>Bonus from an altar or another building of the alliance war, in percent.</summary>
    /// <param name="property">The bonus's row.</param>
    public static float BonusOf(int property) => CH<CUnionWarBuildingProperty>.I(property) is { } bonus
        ? PlayerBuffHelper.GetRealPropValue(bonus.BuffPropertyId, bonus.Value) * 100
        : 0;

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionAltarAck>(this, OnUnionAltarAck);
        MessageMgr.RegisterMsg<UnionAltarCollectAck>(this, OnUnionAltarCollectAck);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, JoinUnion, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ExitUnion, this);
        ReqUnionAltar();
    }

    public void ReqUnionAltar() => MessageMgr.Send(new UnionAltarReq());

    public void ReqUnionAltarCollect() => MessageMgr.Send(new UnionAltarCollectReq());

    public void JoinUnion()
    {
        LastRecieveCollectTime = 0;
        ReqUnionAltar();
    }

    public void ExitUnion()
    {
        LastRecieveCollectTime = 0;
        Altars = [];
        Assets = [];
    }

    void OnUnionAltarAck(UnionAltarAck answer)
    {
        Assets = answer.assets;
        Altars = answer.Altars;
        EventMgr.FireEvent(TEventType.UnionAltarAck);
    }

    void OnUnionAltarCollectAck(UnionAltarCollectAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        Assets = [];
        LastRecieveCollectTime = GameTime.Time + Pause;
        PopupManager.I.ShowDialog<UIGetRewardList>(new UIGetRewardListData { rewards = answer.assets });
        EventMgr.FireEvent(TEventType.UnionAltarCollectAck, answer.assets);
    }
}
