namespace UI;

public sealed class UIInitiateRallyData : PopupData
{
    /// <summary>Id of the target on the map.</summary>
    public long entityId;

    public MarchAct marchAct = MarchActRally;
}

/// <summary>Lets the player set a rally's waiting time on a bar. After that, they choose a line-up.</summary>
[Popup("Mass/UIMass")]
[OverTab(WORLD)]
public sealed class UIInitiateRally : HistoricPopup
{
    const string Content = "Root/Content/";

    /// <summary>Possible waiting times, and how far each fills the bar.</summary>
    static readonly (int Seconds, float Fill)[] steps = [(300, .16f), (1800, .433f), (3600, .718f), (7200, 1)];

    [PopupText("Root/TitleBar/Title", "Rally_Function_Title")] Text title;
    [PopupText(Content + "Title1", "Rally_Function_Description1")] Text title1;
    [PopupText(Content + "Title2", "Rally_Function_Description2")] Text title2;
    [PopupText(Content + "LeftBtn/Text", "PLAYER_settings_btn_cancel")] Text cancelText;
    [PopupText(Content + "RightBtn/Text", "Rally_Function_Start2")] Text startText;
    [PopupField(Content + "Slider/Fill")] Image timeSlider;

    int curTimeState;

    UIInitiateRallyData Chosen => (UIInitiateRallyData)Data!;

    protected override void OnLoad()
    {
        sceneObject.Child(Content + "LeftBtn").OnClick(() => Close());
        sceneObject.Child(Content + "RightBtn").OnClick(OnGather);
        sceneObject.Child(Content + "Slider/SubtractBtn").OnEachClick(() => Choose(curTimeState - 1));
        sceneObject.Child(Content + "Slider/AddBtn").OnEachClick(() => Choose(curTimeState + 1));
    }

    protected override void OnShown() => Choose(0);

    void Choose(int step)
    {
        curTimeState = Math.Clamp(step, 0, steps.Length - 1);
        timeSlider.Fill = steps[curTimeState].Fill;
    }

    /// <summary>Continues to the choice of a line-up. If the map has lost the target or the player's city, the window stays open.</summary>
    void OnGather()
    {
        long target = Chosen.entityId;
        if (LMapEntityManager.I.GetEntityInfo(target) == null || LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID) == null)
            return;

        Close();
        RallyOrders.StartPlanning(target, steps[curTimeState].Seconds * 1000);
    }
}
