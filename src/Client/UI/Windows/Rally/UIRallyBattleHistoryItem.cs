using Game.Data;

namespace UI;

/// <summary>A battle of the alliance: its own side on the left, the other one on the right.</summary>
public sealed class UIRallyBattleHistoryItem : SkelnLoopListViewItem
{
    public SceneObject attackerIcon = null!, defenderIcon = null!, winBG = null!, loseBG = null!;
    public Text time_win = null!, time_lose = null!, name_attacker = null!, name_defender = null!, power_attacker = null!, power_defender = null!;
    public Image leftDragonNestIcon = null!, rightDragonNestIcon = null!;

    public void RefreshData(PvpInfo battle) => RefreshPvpData(
        battle.status == PvpStatus.PvpStatusGoOn ? battle.isAtk : battle.isWin, battle.timestamp,
        new(battle.selfHead, battle.selfPower), new(battle.hostileHead, battle.hostilePower, battle.hostileUnionNickName));

    public void RefreshData(RallyHistoryEntity battle) => RefreshPvpData(
        battle.isWin, battle.timestamp, new(battle.selfHead, battle.selfPower), new(battle.hostileHead, battle.hostilePower));

    /// <summary>The nest stands on the left when it is the alliance's own.</summary>
    public void RefreshData(PvdInfo battle)
    {
        bool isOwn = battle.draNestUnionId == LPlayer.I.UnionID;
        ShowResult(battle.status == PvpStatus.PvpStatusGoOn ? !battle.isAtk : battle.isWin, battle.timestamp);

        var nest = GameData.I.AllianceData.AllianceWarData.GetCentralCityInfo(battle.draNestCfgId);
        string nestName = nest?.BuildingCfg is { } row ? $"Lv.{nest.Level} {LocalizationMgr.Get(row.Name)}" : "";
        ShowSide(isOwn ? null : battle.troopPlayerHead, attackerIcon, leftDragonNestIcon);
        ShowSide(isOwn ? battle.troopPlayerHead : null, defenderIcon, rightDragonNestIcon);
        (name_attacker.Value, name_defender.Value) = isOwn ? (nestName, battle.troopPlayerHead?.name ?? "") : (battle.troopPlayerHead?.name ?? "", nestName);

        string troopPower = UIStringUtils.ExchangeCostValue(battle.troopPower), nestPower = UIStringUtils.ExchangeCostValue(battle.draNestPower);
        (power_attacker.Value, power_defender.Value) = isOwn ? (nestPower, troopPower) : (troopPower, nestPower);
    }

    void RefreshPvpData(bool isWin, long timestamp, BattleSide own, BattleSide other)
    {
        ShowResult(isWin, timestamp);
        ShowSide(own.Head, attackerIcon, leftDragonNestIcon);
        ShowSide(other.Head, defenderIcon, rightDragonNestIcon);

        // A monster's name is that of its text.
        string otherName = LocalizationMgr.Get(other.Head?.name ?? "");
        name_attacker.Value = own.Head?.name ?? "";
        name_defender.Value = other.Tag == "" ? otherName : $"<color=#FDE547>[{other.Tag}]</color>{otherName}";
        power_attacker.Value = UIStringUtils.ExchangeCostValue(own.Power);
        power_defender.Value = UIStringUtils.ExchangeCostValue(other.Power);
    }

    void ShowResult(bool isWin, long timestamp)
    {
        winBG.Active = isWin;
        loseBG.Active = !isWin;
        time_win.Value = time_lose.Value = $"{DateTimeOffset.FromUnixTimeMilliseconds(timestamp).ToLocalTime():yyyy-MM-dd HH:mm:ss}";
    }

    /// <param name="head">Null for a nest, and for a monster.</param>
    static void ShowSide(UnifyPlayerHead? head, SceneObject place, Image nest)
    {
        bool isPerson = head is { avatarCfgID: > 0 };
        place.Active = isPerson;
        nest.SceneObject.Parent!.Active = !isPerson;
        if (isPerson) new PlayerIconWidget(place.Child("Head_q5")).InitData(head);
    }

    readonly record struct BattleSide(UnifyPlayerHead? Head, long Power, string Tag = "");
}

/// <summary>The alliance's finished battles, the last one first.</summary>
[Popup("Mass/New/UIMassRecordList")]
public sealed class UIRallyListBattleRecordPanel : BasePopup
{
    [PopupField("Root/BattleReport")] ScrollViewPro battleHistoryScroll;
    [PopupField("Root/NoneTips")] Text noneTips;
    [PopupField("Root/BtnClose")] SceneObject closeBtn;

    List<object> battleRecordItemDatas = [];

    public override bool PopBackEnabled => true;

    protected override void OnStart()
    {
        closeBtn.OnClick(() => Close());
        noneTips.Value = LocalizationMgr.Get("Rally_no_records");
        battleHistoryScroll.onInitializeItem = (cell, number) =>
        {
            var row = cell.Get<UIRallyBattleHistoryItem>("item");
            if (battleRecordItemDatas.ElementAtOrDefault(number - 1) is RallyHistoryEntity rally) row.RefreshData(rally);
            if (battleRecordItemDatas.ElementAtOrDefault(number - 1) is PvpInfo battle) row.RefreshData(battle);
            if (battleRecordItemDatas.ElementAtOrDefault(number - 1) is PvdInfo nest) row.RefreshData(nest);
        };
    }

    protected override void OnOpenStart()
    {
        MessageMgr.RegisterMsg<RallyHistoryAck>(this, OnRallyHistoryAck);
        RallyGameData.I.PublicReqRallyHistory();
        Show([]);
    }

    void OnRallyHistoryAck(RallyHistoryAck answer) => Show(answer.historyEntities);

    void Show(IReadOnlyList<RallyHistoryEntity> rallies)
    {
        battleRecordItemDatas = [.. AllianceWarRecordGameData.I.Battles(PvpStatus.PvpStatusFinish).Concat(rallies).OrderByDescending(TimeOf)];
        battleHistoryScroll.maxNum = battleRecordItemDatas.Count;
        battleHistoryScroll.refresh_list();
        noneTips.SceneObject.Active = battleRecordItemDatas.Count == 0;
    }

    static long TimeOf(object battle) => battle switch
    {
        RallyHistoryEntity rally => rally.timestamp,
        PvpInfo duel => duel.timestamp,
        PvdInfo nest => nest.timestamp,
        _ => 0,
    };
}
