using BuildingTechInfo = Dizi.Game.Data.BuildingTechInfo;

namespace UI;

/// <summary>A technology, with the benefits and price of its next level, and buttons to research it.</summary>
[Beside(typeof(UIEra))]
[Popup("Hero/UIcj_tc", Level = UIWidgetType.WT_Layer)]
public sealed partial class UIBuildingTechLevelUp : HistoricPopupLayer
{
    const int AttributeSlots = 4;

    [PopupField("Root")] Animation anim;
    [PopupField("Root/up/title/lab")] Text labName;
    [PopupField("Root/up/des")] Text description;
    [PopupField("Root/up/sp_frame/sp_jk")] Image imgIcon;
    [PopupField("Root/tc/sp_brown_di/lab")] Text labCurLv;
    [PopupField("Root/tc/sp_brown_di/sp")] SceneObject objLvArrow;
    [PopupField("Root/tc/sp_brown_di/lab1")] Text labNextLv;
    [PopupField("Root/tc/sp_power_di/lab1")] Text labPower;
    [PopupField("Root/tc/sp_blue_di2")] SceneObject attributes;

    int curTechTypeID;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    BuildingTechInfo Tech => Research.Of(curTechTypeID);

    /// <summary>Switches to another technology.</summary>
    protected internal override void OnDataUpdated(object? data)
    {
        curTechTypeID = ((CreateData)data!).TechTypeID;
        anim.Stop();
        anim.Play();
        UpdateUI();
    }

    protected override object CreateContextData() => new CreateData { TechTypeID = (int)Context!.mArgs[0] };

    protected override void OnLoad()
    {
        sceneObject.Child("Root/tc/Button_information").OnClick(ShowAllLevels);
        BindButtons();
        objBtnGoToLapping.OnClick(GoToLapping);
    }

    protected override void OnShown()
    {
        if (InitData is not CreateData data) return;

        curTechTypeID = data.TechTypeID;
        UpdateUI();
        Every(1, RefreshTime);
    }

    static IEnumerable<AttrInfo> GetMaxLevelAttributes(CR8Tech row) =>
    [
        .. row.AddBuffProperty.Select((id, i) =>
            new AttrInfo(Research.PropertyName(id), row.BonusText(i, row.AddBuffPropertyValue[i]), NextValue: "")),
        .. row.Modules.Select(name => new AttrInfo(name, CurValue: "", LocalizationMgr.Get("Build_Seat_Desc_17"))),
    ];

    /// <summary>
    /// Lists the bonuses that change, then the features, then all other bonuses. A bonus has the same index in the rows of both levels.
    /// </summary>
    static IEnumerable<AttrInfo> GetLevelUpAttributes(CR8Tech row, CR8Tech next)
    {
        var bonuses = next.AddBuffProperty.Select((_, place) => GetBonusChange(row, next, place)).ToList();
        return
        [
            .. bonuses.Where(line => line.NextValue != ""),
            .. row.Modules.Select(name => new AttrInfo(name, CurValue: "", LocalizationMgr.Get("Build_Seat_Desc_17"))),
            .. next.Modules.Select(name => new AttrInfo(name, LocalizationMgr.Get("Build_Seat_Desc_16"), NextValue: "")),
            .. bonuses.Where(line => line.NextValue == ""),
        ];
    }

    static AttrInfo GetBonusChange(CR8Tech row, CR8Tech next, int place)
    {
        string name = Research.PropertyName(next.AddBuffProperty[place]);
        int now = row.AddBuffPropertyValue.ElementAtOrDefault(place);
        int then = next.AddBuffPropertyValue[place];
        return new(name, next.BonusText(place, now), now == then ? "" : next.BonusText(place, then));
    }

    [PopupEvent(TEventType.UpdateTech)]
    void OnTechChanged(int type)
    {
        if (type == curTechTypeID) UpdateUI();
    }

    [PopupEvent(TEventType.UpdateAllTechList)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void UpdateUI()
    {
        Research.Techs.ClickTech(curTechTypeID);
        UpdateTitle();
        UpdateAttrList();
        UpdateCond();
        UpdateLapping();
        UpdateBtn();
        RefreshTime();
    }

    void UpdateTitle()
    {
        var row = Tech.Row;
        var next = Tech.NextRow;
        labName.Value = Tech.Name;
        description.Value = Tech.Desc;
        Tech.ShowIcon(imgIcon);

        objLvArrow.Active = next != null;
        labNextLv.SceneObject.Active = next != null;
        if (next == null)
        {
            labCurLv.Value = LocalizationMgr.Get("Build_Seat_Desc_2");
            labPower.Value = PublicFunc.FormatNumberThousands(row.PowerUp);
        }
        else
        {
            labCurLv.Value = Research.LevelText(Tech.CurLevel);
            labNextLv.Value = Research.LevelText(Tech.CurLevel + 1);
            labPower.Value = "+" + PublicFunc.FormatNumberThousands(next.PowerUp - row.PowerUp);
        }
    }

    void UpdateAttrList()
    {
        List<AttrInfo> lines = [.. Tech.NextRow is { } next ? GetLevelUpAttributes(Tech.Row, next) : GetMaxLevelAttributes(Tech.Row)];
        attributes.Active = lines.Count > 0;
        UIHelper.FillSlots(UIHelper.NumberedNodes(attributes, "lab", AttributeSlots), lines, (slot, line) => line.Show(slot));
    }

    void ShowAllLevels() =>
        PopupManager.I.ShowDialog<UIBuildingTechLevelInfo>(new UIBuildingTechLevelInfo.CreateData { TechTypeID = curTechTypeID });

    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }

    /// <summary>A benefit of the level. Empty values aren't shown.</summary>
    sealed record AttrInfo(string Name, string CurValue, string NextValue)
    {
        public void Show(SceneObject slot)
        {
            slot.Get<Text>("lab").Value = Name;
            slot.Child("attr/sp_jt").Active = CurValue != "" && NextValue != "";
            ShowValue(slot.Get<Text>("attr/lab1"), CurValue);
            ShowValue(slot.Get<Text>("attr/lab2"), NextValue);
        }

        static void ShowValue(Text label, string value)
        {
            label.Value = value;
            label.SceneObject.Active = value != "";
        }
    }
}
