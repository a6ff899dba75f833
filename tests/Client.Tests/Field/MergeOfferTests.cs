namespace Client.Tests;

public sealed class MergeOfferTests
{
    const string Start = "Root/Content/Right", AdIcon = "Root/Content/Right/Button/Icon";

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_auto_merge_of_a_day_is_free_and_the_next_needs_an_advert_if_adverts_are_on(
        bool adverts) => WindowStage.Run(stage =>
    {
        AdShopGameData.I.AreAdsEnabled = adverts;
        stage.OpenPanel<UIMerage>();
        Testing.Tour.Add("merge-offer");
        Assert.False(stage.IsShown(AdIcon));
        stage.Click(Start);
        stage.Until(() => !PopupManager.I.AnyPopup);

        stage.OpenPanel<UIMerage>();
        Assert.Equal(adverts, stage.IsShown(AdIcon));
        stage.Click(Start);
        Assert.Equal(adverts ? "Not available yet" : "Free once a day, for 10 minutes", stage.Toast);
        stage.Seconds(1);
        Assert.True(PopupManager.I.AnyPopup);
    }, window: true);
}
