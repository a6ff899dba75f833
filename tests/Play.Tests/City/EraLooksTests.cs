namespace Testing;

public sealed class EraLooksTests
{
    [Fact]
    public void The_strip_of_castle_skins_starts_at_the_current_one_and_ends_at_the_last() => Play.AtStage(25, game =>
    {
        TaskUtils.JumpToEra(UIEra.eEraWidgetType.Castle);
        game.WaitFor<UIEra>();
        game.Click("BtnSkinTip");
        game.WaitFor<UIEraSkinPreview>();
        game.Seconds(1.5f);
        Tour.Add("era-looks");
        Assert.Equal(1, Strip().CurCenterIndex);

        game.Click("Root/Next");
        game.Seconds(1.5f);
        Tour.Add("era-looks-last");
        Assert.Equal(Strip().Cards.Count - 1, Strip().CurCenterIndex);
        Assert.False(game.IsShown("Root/Next"));
    }, window: true);

    static UIEra_PreviewContent Strip() =>
        PopupManager.I.FindPopup<UIEraSkinPreview>()!.SceneObject.Get<UIEra_PreviewContent>("Root/Strip");
}
