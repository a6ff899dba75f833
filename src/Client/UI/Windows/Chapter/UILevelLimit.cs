namespace UI;

/// <summary>Says that a stage needs a higher castle, and leads to it.</summary>
[Popup("Guide/Fte_guide_build")]
public sealed class UILevelLimit : HistoricPopupLayer
{
    [PopupField("Root/black_bg/sp_di/txt")] Text m_LabDesc;
    [PopupField("Root/black_bg/sp_di/Btn_go")] SceneObject m_ObjBtnJumpTo;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => m_ObjBtnJumpTo.OnClick(GoToCastle);

    protected override void OnDataReady()
    {
        if (Data is CreateData refused)
            m_LabDesc.Value = LocalizationMgr.Format("MainCity_Limit_Level_desc_01", TableSet.Current.Stage(refused.level).MainCityLevel);
    }

    void GoToCastle()
    {
        Close();
        TaskUtils.JumpToEra(UIEra.eEraWidgetType.Castle);
    }

    public sealed class CreateData : PopupData
    {
        /// <summary>The stage that the player tried to start.</summary>
        public int level;
    }
}
