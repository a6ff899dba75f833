namespace UI;

/// <summary>A rally in the list: its target, who has joined, how strong they are together and how long it waits.</summary>
public sealed class UIRallyListItem : SkelnLoopListViewItem
{
    const int Places = 5;

    readonly List<UIRallyListPlayerItem> uiGaterPlayerItems = [];
    Rally troopData = new();

    /// <summary>The newest record; the last one once the rally is over.</summary>
    public Rally TroopData
    {
        get
        {
            if (RallyGameData.I.GetRallyInfo(troopData.rallyTroopID) is { } newest) troopData = newest;
            return troopData;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.Child("Button").OnClick(() => Open(RallyTroopTabs.Troop));
        for (int place = 1; place <= Places; place++)
        {
            var slot = SceneObject.Child($"PlayerInfo/Group/Item{place}");
            slot.Child("Add").OnClick(() => Open(RallyTroopTabs.Troop));
            uiGaterPlayerItems.Add(new(slot));
        }

        foreach (string picture in (string[])["Paint", "CityPaint", "Guard_head", "SummonPaint"])
            SceneObject.Child($"LeftInfo/{picture}").OnClick(() => Open(RallyTroopTabs.Reward));
    }

    public void RefreshTroop(Rally rally)
    {
        troopData = rally;
        foreach (var (place, slot) in uiGaterPlayerItems.Index())
            slot.Refresh(rally.troops.ElementAtOrDefault(place));

        long power = rally.troops.Sum(troop => troop.combatPower);
        SceneObject.Get<Text>("Power/Text").Value = ResourceUtils.GetResourceShowStr(power);
        SceneObject.Get<Text>("PlayerInfo/TeamName").Value =
            LocalizationMgr.Format("Rally_Initiator_team", UIHelper.PlainName(rally.LeaderName));
        ShowDistance(rally);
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
        RallyStateReady when rally.troops.Count >= Places => ("Rally_Status_Wait_Go", ColorConst.HERO_BLUE_TEXT),
        RallyStateIdle or RallyStateReady => ("UNION_status_rallying", ColorConst.HERO_ORANGE_TEXT),
        RallyStateWaiting => ("UNION_status_waiting", ColorConst.HERO_BLUE_TEXT),
        RallyStateMarching => ("UNION_status_marching", ColorConst.HERO_BLUE_TEXT),
        RallyStateBattling => ("UNION_status_fighting", ColorConst.HERO_BLUE_TEXT),
        _ => ("", ColorConst.HERO_BLUE_TEXT),
    };

    void Open(RallyTroopTabs tab) => PopupManager.I.ShowPanel<UIRallyTroop>(new UIRallyTroopData { tab = tab, rally = TroopData });

    /// <summary>How long the player's troops would need to get there.</summary>
    void ShowDistance(Rally rally)
    {
        var distance = SceneObject.Get<Text>("PlayerInfo/Distance");
        var city = LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);
        bool isShown = city != null && !rally.IsPlayerSelf;
        distance.SceneObject.Parent!.Active = isShown;
        if (!isShown) return;

        float way = MarchUtils.GetMarchLineLength(city, rally.RallyPosition);
        distance.Value = SCommon.Seconds2HMS(MarchUtils.GetMarchTime(isRally: false, way));
    }

    void ShowButton(Rally rally)
    {
        bool hasJoined = rally.IsPlayerSelfJoined;
        bool isFull = rally.troops.Count >= Places;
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
        bool isSpecial = IsSpecial(monster);
        ShowPicture(target, monster);

        var name = SceneObject.Get<Text>("LeftInfo/Name");
        name.Color = monster?.Type == NpcType.SummonBoss ? UIHelper.GetColorByQuality(monster.Level, isDark: true) : Color.White;
        name.Value = isSpecial ? target.Name : target.Title;

        long strength = monster?.combatPower ?? rally.TargetDetail?.CentralCity?.power ?? 0;
        SceneObject.Get<Text>("Power/Text/State").Value = strength == 0 ? "" : Compare(power, strength);
        if (rally.TargetDetail is { } there)
            SceneObject.Get<PosText>("LeftInfo/Coordinate/Line/Text").InitData((int)there.Position.X, (int)there.Position.Z);
    }

    /// <summary>The guard of a nest and a summoned monster have pictures of their own.</summary>
    static bool IsSpecial(NpcTroopInfo? monster) => monster?.Type is NpcType.DragonBossGuard or NpcType.SummonBoss;

    void ShowPicture(RallyTarget target, NpcTroopInfo? monster)
    {
        SceneObject.Child("LeftInfo/CityPaint").Active = monster == null;
        var city = SceneObject.Get<Image>("LeftInfo/CityPaint/Icon");
        if (target.Picture != 0)
            UIHelper.SetImage(city, target.Picture, "AllianceWar");
        else
            UIHelper.SetImage(city, "building/castle_2");

        SceneObject.Child("LeftInfo/Paint").Active = monster != null && !IsSpecial(monster);
        ShowSpecial("Guard_head", NpcType.DragonBossGuard);
        ShowSpecial("SummonPaint", NpcType.SummonBoss);

        void ShowSpecial(string picture, NpcType kind)
        {
            bool isShown = monster?.Type == kind;
            SceneObject.Child($"LeftInfo/{picture}").Active = isShown;
            if (!isShown) return;

            int displayKey = CH<CR8NpcTroopClass>.I(monster!.npcTroopID)?.DisplayKey ?? 0;
            UIHelper.SetImage(SceneObject.Get<Image>($"LeftInfo/{picture}/Icon"), displayKey);
        }
    }
}
