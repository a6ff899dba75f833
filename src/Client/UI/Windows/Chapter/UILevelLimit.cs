using Dizi.Game.Data;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace UI;

/// <summary>Tells the player that a stage needs a higher castle level, and leads to the castle.</summary>
[Popup("Guide/Fte_guide_build")]
public sealed class UILevelLimit : HistoricPopupLayer
{
    [PopupField("Root/black_bg/sp_di/txt")] Text labDesc;
    [PopupField("Root/black_bg/sp_di/Btn_go")] SceneObject objBtnJumpTo;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool LFullScreen => true;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => objBtnJumpTo.OnClick(GoToCastle);

    protected override void OnShown()
    {
        Explain();
        Every(1, Explain);
    }

    /// <summary>Shows the castle level that the stage needs and, during an upgrade, the time left.</summary>
    void Explain()
    {
        if (Data is not CreateData refused) return;

        int needed = TableSet.Current.Stage(refused.level).MainCityLevel;
        long milliseconds = (BuildingTechData.I.Find(TechType.Castle)?.EndStamp ?? 0) - GameTime.Time;
        labDesc.Value = milliseconds > 0
            ? LocalizationMgr.Format("MainCity_Limit_Level_wait", needed, UIStringUtils.SecondsToDHMS(milliseconds / 1000))
            : LocalizationMgr.Format("MainCity_Limit_Level_desc_01", needed);
    }

    /// <summary>Closes the window if the castle has reached the level in the meantime.</summary>
    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    void OnCastleUpgraded()
    {
        if (!LevelGameData.I.IsCityTooLow) Close();
    }

    void GoToCastle()
    {
        Close();
        TaskUtils.JumpToEra(UIEra.eEraWidgetType.Castle);
    }

    public sealed class CreateData : PopupData
    {
        /// <summary>The stage that needs the higher level.</summary>
        public int level;
    }
}
