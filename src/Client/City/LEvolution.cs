namespace Logic;

/// <summary>The barracks: how far each kind of marching soldier has evolved, and the reserve that is trained there.</summary>
public sealed partial class LEvolution : SessionIns<LEvolution>
{
    readonly Dictionary<int, EvolutionData> evoDataDic = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<UpdateEvoInfoNtf>(this, OnUpdateEvoInfoNtf);
        SubscribeToReserve();
    }

    public void InitData(IReadOnlyList<EvoInfo> evoInfos)
    {
        foreach (var info in evoInfos)
            GetEvolutionData(info.soldierType).UpdateEvolutionData(info.evoLv, info.exp);
        EventMgr.FireEvent(TEventType.OnRefreshEvoRedPt);
    }

    public EvolutionData GetEvolutionData(int soldierType) => evoDataDic.GetOrAdd(soldierType, static type => new(type));

    public void ReqUpSoldierExp(int type) => MessageMgr.Send(new SoldierUpgradeReq { soldierType = type });

    public void ReqUpSoldierExpQuick(int type, int num) => MessageMgr.Send(new SoldierUpgradesReq { soldierType = type, times = num });

    public void ReqEvoLvSoldier(int type) => MessageMgr.SendOnce<SoldierEvoAck>(new SoldierEvoReq { soldierType = type });

    void OnUpdateEvoInfoNtf(UpdateEvoInfoNtf notice)
    {
        var kind = GetEvolutionData(notice.soldierType);

        // All four types are reported again after a reconnect.
        if ((notice.soliderEvoLv, notice.soldierExp) == (kind.EvoLevel, kind.TotalExp)) return;

        bool hasEvolved = notice.soliderEvoLv > kind.EvoLevel;
        kind.UpdateEvolutionData(notice.soliderEvoLv, notice.soldierExp);
        Game.Sprite.SpriteDisplayManager.I.UpdateSpriteDisplay(kind);
        if (hasEvolved) Game.Sprite.SpriteDisplayManager.I.ShowDisplayType.Add(notice.soldierType);
        EventMgr.FireEvent(TEventType.UpdateEvoInfoNtf, notice.soldierType);
        if (hasEvolved)
            PopupManager.I.ShowDialog<UIEvoLvUpSucc>(new UIEvoLvUpSuccData { evolutionData = kind });
    }
}
