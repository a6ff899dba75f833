namespace Client.Tests;

public class TabWindowTests
{
    [OverTab("Train", "World", ClosesOn = CloseTriggers.TabCovered, KeepOpenFor = ["Alliance"])]
    sealed class Sheet : UIBase
    {
        public override string assetPath => "Samples/Notice";
    }

    [Popup("Samples/Note")]
    [OverTab("World", ClosesOn = CloseTriggers.TabClicked)]
    sealed class Slip : BasePopup;

    [Theory]
    [InlineData("leave", "Train", "City", false, true)]
    [InlineData("leave", "Train", "Alliance", true, true)]
    [InlineData("leave", "World", "Alliance", true, false)]
    [InlineData("leave", "Hero", "Train", true, true)]
    [InlineData("cover", "World", "", false, true)]
    [InlineData("cover", "World", "Alliance", true, true)]
    [InlineData("click", "World", "", true, false)]
    public void Leaving_a_tab_closes_the_windows_that_belong_to_it(string step, string tab, string next, bool keepsSheet, bool keepsSlip) =>
        WindowStage.Run(stage =>
    {
        var sheet = stage.OpenWindow<Sheet>();
        stage.OpenPanel<Slip>();

        if (step == "leave") TabWindows.Leave(tab, next);
        if (step == "cover") TabWindows.Cover(tab, next);
        if (step == "click") TabWindows.CloseOnTabClick(tab);

        Assert.Equal((keepsSheet, keepsSlip), (sheet.Showed, PopupManager.I.IsOnTop<Slip>()));
    });
}
