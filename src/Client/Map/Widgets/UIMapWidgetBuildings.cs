namespace UI;

/// <summary>Plate below a building that alliances own or fight over, with its name, its owner and the remaining time.</summary>
public abstract class UIMapWidgetBuilding(Entity entity) : UIMapWidget(entity)
{
    /// <summary>Distance between the building and the plate, in pixels.</summary>
    const float PlateGap = 10;

    protected SceneObject Root { get; private set; } = null!;

    protected abstract string Template { get; }

    /// <summary>How far the building reaches below its foot, in units.</summary>
    protected abstract float BuildingBottom { get; }

    /// <summary>How far its sign reaches below its foot, in pixels.</summary>
    protected abstract float SignBottom { get; }

    protected override void OnLoaded()
    {
        Root = CreateElement(Template).Child("Root");
        EventMgr.RegisterEvent(TEventType.CityTeleportStep, HideWhilePlacing, this);
        HideWhilePlacing();
        RepeatEverySecond(() =>
        {
            HideWhilePlacing();
            Refresh();
            OnSecond();
        });
    }

    protected virtual void OnSecond() { }

    protected override void Arrange(float unit)
    {
        float rim = RefEntity is EntityWithSign { IsNearViewShown: false } ? SignBottom : BuildingBottom * unit;
        SetVerticalOffset(Root, -rim - PlateGap - Root.RectTransform.Size.Y / 2);
    }

    /// <summary>
    /// Hides the plate while the player is placing an object on the map, since the object is often right below the building.
    /// </summary>
    void HideWhilePlacing() => Root.Active = !RMap.IsPlacing;

    /// <summary>Shows a progress bar while there is time left.</summary>
    /// <param name="left">In milliseconds.</param>
    /// <param name="share">Fraction of the total time that is left.</param>
    protected void ShowTimeLeft(string bar, long left, float share)
    {
        var slider = Root.Get<Slider>(bar);
        slider.SceneObject.Active = left > 0;
        slider.Value = share;
        Root.Get<Text>($"{bar}/Text").Value = UIStringUtils.MSToFormateTime(left);
    }

    /// <param name="greyFlag">Shown instead of the flag if the building has no owner.</param>
    protected static void ShowAlliance(Text label, SceneObject flag, SceneObject? greyFlag, UnionSimpleInfo? alliance)
    {
        bool isHeld = alliance is { unionID: > 0 };
        flag.Active = isHeld;
        greyFlag.Alive?.Active = !isHeld;
        label.Value = AllianceWarGameData.NameOf(alliance);
        if (isHeld) UIHelper.SetAllianceFlag(flag, alliance!.flag);
    }
}

/// <summary>An alliance's fortress or flag, with the progress of its construction or its condition.</summary>
public sealed class UIMapWidgetAllianceFortress(Entity entity) : UIMapWidgetBuilding(entity)
{
    TerritoryBuildingStateTimer buildTimer = null!;

    protected override string Template => IsFlag ? "AllianceFlag" : "AllianceFortress";

    protected override float BuildingBottom => IsFlag ? 1.4f : 3.2f;
    protected override float SignBottom => IsFlag ? 29 : 71;

    bool IsFlag => RefEntity is EntityAllianceFlag;

    protected override void OnLoaded()
    {
        base.OnLoaded();
        buildTimer = new(Root.Get<Slider>("Slider"), Root.Get<Text>("Slider/Text"));
    }

    protected override void DoRefresh(EntityInfo info)
    {
        if (info.BuildingInfo is not { Cfg: { } row } building) return;

        Root.Get<Text>("Title").Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        Root.Child("BGRed").Active = !info.IsPlayerUnionOwned;
        var holder = AllianceWarGameData.HolderOf(info.owner);
        ShowAlliance(Root.Get<Text>("Name"), Root.Child("Left/IconAllianceSymbol_q5"), greyFlag: null, holder);
        ShowFill(building);
        buildTimer.RefreshData(building);
    }

    protected override void OnSecond() => buildTimer.Tick();

    protected override void OnDestroyed() => buildTimer.StopTimer();

    /// <summary>Sets the colour of the bar: green for construction, otherwise blue.</summary>
    void ShowFill(BuildingInfoWrap building)
    {
        bool isUnfinished = building.IsPlanned || building.state == FortStateBuilding;
        bool isBuilding = isUnfinished && building.CalcProgress().Left > 0;
        var green = Root.Child("Slider/fill/Green");
        var blue = Root.Child("Slider/fill/Blue");

        green.Active = isBuilding;
        blue.Active = !isBuilding;
        Root.Get<Slider>("Slider").FillPart = (isBuilding ? green : blue).RectTransform;
    }
}

/// <summary>A building that alliances fight over, with the alliance that owns or is taking it, and the remaining time.</summary>
public sealed class UIMapWidgetAllianceWarBuilding(Entity entity) : UIMapWidgetBuilding(entity)
{
    protected override string Template => "AllianceWar";

    protected override float BuildingBottom => 2.9f;
    protected override float SignBottom => 61;

    protected override void DoRefresh(EntityInfo info)
    {
        if (info.CentralCity is not { BuildingCfg: { } row } building) return;

        Root.Get<Text>("Level/Text").Value = $"{building.Level}";
        Root.Get<Text>("Title").Value = LocalizationMgr.Get(row.Name);
        var taker = building.currOccupy is { unionID: > 0 } occupying ? occupying : AllianceWarGameData.HolderOf(building.owner);
        ShowAlliance(Root.Get<Text>("Name"), Root.Child("IconAllianceSymbol_q5"), Root.Child("AllianceIconLine"), taker);

        var (left, total) = building.SurplusOccupyTime > 0
            ? (building.SurplusOccupyTime, row.OccupyTime)
            : (building.SurplusProjectTime, row.PeaceTime);
        ShowTimeLeft("Slider", left, left / (float)Math.Max(1, total));
    }
}

/// <summary>The throne: its king, the alliance that holds or is taking it, and when a battle begins or ends.</summary>
public sealed class UIMapWidgetThroneWarBuilding(Entity entity) : UIMapWidgetBuilding(entity)
{
    protected override string Template => "KingWar";

    protected override float BuildingBottom => 4.3f;
    protected override float SignBottom => 76;

    protected override void DoRefresh(EntityInfo info)
    {
        if (info.ThroneCity is not { BuildingCfg: { } row } throne) return;

        bool hasKing = throne.IsHaveKing;
        Root.Child("NoKing").Active = !hasKing;
        Root.Child("HaveKing").Active = hasKing;
        ShowTitle(Root.Child(hasKing ? "HaveKing" : "NoKing"), LocalizationMgr.Get(row.Name), hasKing, throne.status);
        if (hasKing) new PlayerIconWidget(Root.Child("HaveKing/Head_q5")).InitData(throne.king.head);

        ShowAlliance(
            Root.Get<Text>("Alliance/Name"), Root.Child("Alliance/IconAllianceSymbol_q5"), Root.Child("Alliance/AllianceIconLine"),
            AllianceWarGameData.HolderOf(throne.owner) ?? throne.currOccupy);
        UpdateSliderInfo(throne);
    }

    /// <summary>Sets the title and its colours. The ribbon is red while alliances are fighting over the throne.</summary>
    static void ShowTitle(SceneObject ribbon, string name, bool hasKing, ThroneStatus status)
    {
        bool isContested = status == ThroneStatusContesting;
        var title = ribbon.Get<Text>("Title");
        title.Value = name;
        title.Color = Theme.Color(hasKing && !isContested ? "ink" : "cream");
        string paper = (isContested, hasKing) switch
        {
            (true, _) => "ui/ribbon",
            (_, true) => "ui/ribbon-gold",
            _ => "ui/ribbon-slate",
        };
        UIHelper.SetImage(ribbon.Get<Image>("BG"), paper, asyncMode: false);
    }

    void UpdateSliderInfo(ThroneCityInfo throne)
    {
        long taking = throne.SurplusOccupyTime;
        ShowTimeLeft("OccupySlider", taking, throne.occupyTime > 0 ? (float)taking / throne.occupyTime : 0);

        bool isBattle = throne.actStatus == ThroneActStatusBattle;
        string textKey = isBattle ? "KingWar_Activity_Begin_CountDown" : "KingWar_Stage_Next_Battle_Time";
        long next = isBattle ? throne.SurplusActStatusTime : throne.NexActOpenTime;
        Root.Child("Top").Active = taking <= 0 && next > 0;
        Root.Get<Text>("Top/Text1").Value = LocalizationMgr.Format(textKey, UIHelper.GetFormatTime(next));
    }
}
