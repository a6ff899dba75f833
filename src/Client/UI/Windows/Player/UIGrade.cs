namespace UI;

/// <summary>Asks the player to rate the game.</summary>
[Popup("Other/UIGrade")]
public sealed class UIGrade : HistoricPopup
{
    public override bool PopBackEnabled => true;

    public override bool DisposeOnClose => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Content/BtnLeft").OnClick(Hide);
        sceneObject.Child("Content/BtnRight").OnClick(Rate);
    }

    void Rate()
    {
        GradeMgr.I.ReqChangeAppraise();
        PlatformUtility.OpenMarket();
        Hide();
    }
}
