namespace UI;

/// <summary>A rally in the list, with its target, members, total power, and the time left in its current state.</summary>
public sealed class UIRallyListItem : SkelnLoopListViewItem
{
    const string CityPicture = "CityPaint";

    static readonly string[] pictures = ["Paint", CityPicture, "Guard_head", "SummonPaint"];

    readonly List<UIRallyListPlayerItem> uiGaterPlayerItems = [];

    /// <summary>The rally's data. The window refills the row whenever there is a newer version.</summary>
    public Rally TroopData { get; private set; } = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.Child("Button").OnClick(() => Open(RallyTroopTabs.Troop));
        foreach (var slot in UIHelper.NumberedNodes(SceneObject, "PlayerInfo/Group/Item", TableSet.MaxRallyLineups))
        {
            slot.Child("Add").OnClick(() => Open(RallyTroopTabs.Troop));
            uiGaterPlayerItems.Add(new(slot));
        }

        foreach (string picture in pictures)
            SceneObject.Child($"LeftInfo/{picture}").OnClick(() => Open(RallyTroopTabs.Reward));
    }

    public void RefreshTroop(Rally rally)
    {
        TroopData = rally;
        foreach (var (place, slot) in uiGaterPlayerItems.Index())
            slot.Refresh(rally.troops.ElementAtOrDefault(place));

        long power = rally.troops.Sum(troop => troop.combatPower);
        SceneObject.Get<Text>("Power/Text").Value = ResourceUtils.GetResourceShowStr(power);
        SceneObject.Get<Text>("PlayerInfo/TeamName").Value =
            LocalizationMgr.Format("Rally_Initiator_team", UIHelper.PlainName(rally.LeaderName));
        ShowTravelTime(rally);
        ShowButton(rally);
        ShowTarget(rally, power);
        RefreshTime();
    }

    public void RefreshTime()
    {
        var rally = TroopData;
        long left = Math.Max(0, rally.EndTime - GameTime.Time);
        SceneObject.Get<Text>("Time/TimeText").Value = UIHelper.GetFormatTime(left);

        var (key, color) = StateOf(rally);
        var state = SceneObject.Get<Text>("PlayerInfo/TeamName/State");
        state.Value = key == "" ? "" : $"[{LocalizationMgr.Get(key)}]";
        state.Color = color;
    }

    static (string Key, Color Color) StateOf(Rally rally) => rally.rallyState switch
    {
        RallyStateReady when rally.troops.Count >= TableSet.MaxRallyLineups => ("Rally_Status_Wait_Go", ColorConst.HERO_BLUE_TEXT),
        RallyStateIdle or RallyStateReady => ("UNION_status_rallying", ColorConst.HERO_ORANGE_TEXT),
        RallyStateWaiting => ("UNION_status_waiting", ColorConst.HERO_BLUE_TEXT),
        RallyStateMarching => ("UNION_status_marching", ColorConst.HERO_BLUE_TEXT),
        RallyStateBattling => ("UNION_status_fighting", ColorConst.HERO_BLUE_TEXT),
        _ => ("", ColorConst.HERO_BLUE_TEXT),
    };

    void Open(RallyTroopTabs tab) => PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { tab = tab, rally = TroopData });

    /// <summary>Shows how long the player's troops would take to join the rally, unless it is the player's own.</summary>
    void ShowTravelTime(Rally rally)
    {
        var distance = SceneObject.Get<Text>("PlayerInfo/Distance");
        int? travelTime = rally.IsPlayerSelf ? null : MarchUtils.SecondsTo(rally);
        distance.SceneObject.Parent!.Active = travelTime != null;
        if (travelTime is { } seconds) distance.Value = SCommon.Seconds2HMS(seconds);
    }

    void ShowButton(Rally rally)
    {
        bool hasJoined = rally.IsPlayerSelfJoined;
        bool isFull = rally.troops.Count >= TableSet.MaxRallyLineups;
        bool isLate = rally.IsClosed;
        SceneObject.Child("Button/Blue").Active = hasJoined;
        SceneObject.Child("Button/Disable").Active = !hasJoined && (isFull || isLate);
        var label = SceneObject.Get<Text>("Button/Text");
        label.SceneObject.Active = !hasJoined;

        string key = isLate ? StateOf(rally).Key
            : isFull ? "Rally_Full_Btn"
            : "Rally_Message_Btn";
        label.Value = LocalizationMgr.Get(key);
    }

    static string Compare(long power, long targetStrength) => power >= targetStrength
        ? $"<color=#24F8E2>{LocalizationMgr.Get("MAP_power_compare_5")}</color>"
        : UIHelper.Colored(LocalizationMgr.Get("MAP_power_compare_0"), "loss");

    void ShowTarget(Rally rally, long power)
    {
        var target = RallyTarget.Of(rally);
        var monster = rally.TargetDetail?.NpcTroop;
        ShowPicture(target, monster);

        var name = SceneObject.Get<Text>("LeftInfo/Name");
        name.Color = monster?.Type == NpcType.SummonBoss ? UIHelper.GetColorByQuality(monster.Level, isDark: true) : Color.White;
        name.Value = monster?.IsGuardOrSummoned == true ? target.Name : target.Title;

        long strength = monster?.combatPower ?? rally.TargetDetail?.CentralCity?.power ?? 0;
        SceneObject.Get<Text>("Power/Text/State").Value = strength == 0 ? "" : Compare(power, strength);
        if (rally.TargetDetail is { } there)
            SceneObject.Get<PosText>("LeftInfo/Coordinate/Line/Text").InitData((int)there.Position.X, (int)there.Position.Z);
    }

    static string PictureOf(NpcTroopInfo? monster) => monster?.Type switch
    {
        null => CityPicture,
        NpcType.DragonBossGuard => "Guard_head",
        NpcType.SummonBoss => "SummonPaint",
        _ => "Paint",
    };

    void ShowPicture(RallyTarget target, NpcTroopInfo? monster)
    {
        string shown = PictureOf(monster);
        foreach (string picture in pictures) SceneObject.Child($"LeftInfo/{picture}").Active = picture == shown;

        // All ordinary monsters share one picture, which is in the template.
        if (monster is { IsGuardOrSummoned: false }) return;

        var icon = SceneObject.Get<Image>($"LeftInfo/{shown}/Icon");
        if (monster != null)
            UIHelper.SetImage(icon, CH<CR8NpcTroopClass>.I(monster.npcTroopID)?.DisplayKey ?? 0);
        else if (target.Picture != 0)
            UIHelper.SetImage(icon, target.Picture, "AllianceWar");
        else
            UIHelper.SetImage(icon, "building/castle_2");
    }
}
