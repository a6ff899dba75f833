namespace Testing.Level;

public sealed class MergeOfferTests
{
    const string Start = "Root/Content/Right", AdvertMark = "Root/Content/Right/Button/Icon";

    [Fact]
    public void The_first_start_of_a_day_is_free_and_the_next_one_takes_an_advert() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIMerage>();
        Testing.Tour.Add("merge-offer");
        Assert.False(stage.IsShown(AdvertMark));
        stage.Click(Start);
        stage.Until(() => !PopupManager.I.AnyPopup);

        stage.OpenPanel<UIMerage>();
        Assert.True(stage.IsShown(AdvertMark));
        stage.Click(Start);
        stage.Seconds(1);
        Assert.True(PopupManager.I.AnyPopup);
    }, window: true);
}
