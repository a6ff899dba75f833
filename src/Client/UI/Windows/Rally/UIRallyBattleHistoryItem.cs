namespace UI;

/// <summary>One of the alliance's battles, with its own side on the left and the opponent on the right.</summary>
public sealed class UIRallyBattleHistoryItem : SkelnLoopListViewItem
{
    public SceneObject attackerIcon, defenderIcon, winBG, loseBG;
    public Text time_win, time_lose;
    public Text name_attacker, name_defender;
    public Text power_attacker, power_defender;
    public Text selfPlayerCount, hostilePlayerCount;
    public Image leftDragonNestIcon, rightDragonNestIcon;
    public PosText postext_attacker, postext_defender;

    public void RefreshData(BattleRecordItemData battle)
    {
        winBG.Active = battle.isWin;
        loseBG.Active = !battle.isWin;
        string time = $"{DateTimeOffset.FromUnixTimeMilliseconds(battle.timestamp).ToLocalTime():yyyy-MM-dd HH:mm:ss}";
        time_win.Value = time;
        time_lose.Value = time;

        var (left, right) = SidesOf(battle);
        ShowSide(left, attackerIcon, leftDragonNestIcon, name_attacker, power_attacker, selfPlayerCount, postext_attacker);
        ShowSide(right, defenderIcon, rightDragonNestIcon, name_defender, power_defender, hostilePlayerCount, postext_defender);

        // For a rally, the record contains the number of troops; for other battles, the number of soldiers.
        string counted = battle is RallyBattleRecordItemData ? "icon/person" : "icon/helmet";
        foreach (var count in (Text[])[selfPlayerCount, hostilePlayerCount])
            UIHelper.SetImage(count.SceneObject.Parent!.FindBelow<Image>(), counted);
    }

    /// <summary>The two sides. The alliance's own one is always on the left.</summary>
    static (Side Left, Side Right) SidesOf(BattleRecordItemData battle)
    {
        var first = new Side(
            battle.selfHead, UIHelper.PlainName(battle.selfHead?.name), battle.selfPower, battle.selfTroopCount, battle.selfPos);

        // Use the name and level from the tables, since the nest may be outside the part of the map that the client knows.
        var area = CH<CUnionWarArea>.I(battle.dragNestAreaId);
        if (CH<CUnionWarBuilding>.I(area?.BuildingID ?? 0) is not { } nest)
            return (first, CreateOpponentSide(battle, OpponentName(battle), battle.hostileHead?.name ?? ""));

        // The record of a fight for a nest lists the attackers first, even if the alliance was defending.
        var attackers = first;
        var defenders = CreateOpponentSide(battle, $"Lv.{nest.Level} {LocalizationMgr.Get(nest.Name)}", nest.Name);
        return LPlayer.I.IsPlayerSelfUnion(battle.dragNestUnionId) ? (defenders, attackers) : (attackers, defenders);
    }

    static Side CreateOpponentSide(BattleRecordItemData battle, string name, string nameKey) =>
        new(battle.hostileHead, name, battle.hostilePower, battle.hostileTroopCount, battle.hostilePos) { NameKey = nameKey };

    /// <summary>The opponent's name. For a monster or a building, the record contains a text key.</summary>
    static string OpponentName(BattleRecordItemData battle)
    {
        string name = LocalizationMgr.Get(battle.hostileHead?.name ?? "");
        return UIHelper.Tagged(UIHelper.PlainName(battle.hostileUnionNickName), UIHelper.PlainName(name), "FDE547");
    }

    static void ShowSide(Side side, SceneObject person, Image nest, Text name, Text power, Text count, PosText place)
    {
        bool isPerson = side.Head is { avatarCfgID: > 0 };
        person.Active = isPerson;
        nest.SceneObject.Parent!.Active = !isPerson;
        if (isPerson)
            new PlayerIconWidget(person.Child("Head_q5")).InitData(side.Head);
        else
            ShowPicture(nest, side.NameKey);

        name.Value = side.Name;
        power.Value = UIStringUtils.ExchangeCostValue(side.Power);
        count.Value = UIStringUtils.ExchangeCostValue(side.Count);
        count.SceneObject.Parent!.Active = side.Count > 0;
        place.SceneObject.Active = side.Place != null;
        if (side.Place is { } coord) place.InitData(coord.Units.X, coord.Units.Z);
    }

    /// <summary>
    /// Shows the picture of a monster or a building. It is found by name, since a rally's record doesn't contain the target's id.
    /// </summary>
    static void ShowPicture(Image picture, string nameKey)
    {
        if (CH<CR8NpcTroopClass>.RawList().FirstOrDefault(row => row.LcName.Txt == nameKey) is { } monsters)
            UIHelper.SetImage(picture, monsters.DisplayKey, "PlayerHead");
        else if (CH<CUnionWarBuilding>.RawList().FirstOrDefault(row => row.Name == nameKey) is { } building)
            UIHelper.SetImage(picture, building.DisplayKey, "AllianceWar");
        else
            UIHelper.SetImage(picture, "building/castle_2");
    }

    /// <param name="Head">Null or without an avatar for a monster or a building.</param>
    readonly record struct Side(UnifyPlayerHead? Head, string Name, long Power, int Count, Coord? Place)
    {
        /// <summary>Text key of the name if this side isn't a player.</summary>
        public string NameKey { get; init; } = "";
    }
}
