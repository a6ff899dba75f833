namespace UI;

/// <summary>The alliance's technology tree in its own window.</summary>
[Popup("AllianceSkill/UIAllianceSkill")]
public sealed class UIAllianceTech : HistoricPopupLayer
{
    const string Bar = "Root/TopImg/TopBar/";

    [PopupField("Root/ScrollView")] SkelnLoopListView list;
    [PopupField("Root/TopImg/TopResource")] TopResourceWidget resources;

    public override bool LFullScreen => true;

    protected override void OnLoad() =>
        sceneObject.Child(Bar + "TipBtn").OnClick(() => UIActivityRules.Explain("Union_Tech_Title_CAP", "Union_Tech_Tips"));

    protected override void OnShown()
    {
        resources.SetData();
        AllianceTechWidget.ShowTree(list, fromStart: true);
    }

    [PopupEvent(TEventType.UnionTechNtf)]
    void OnRefreshTech() => AllianceTechWidget.ShowTree(list, fromStart: false);
}
