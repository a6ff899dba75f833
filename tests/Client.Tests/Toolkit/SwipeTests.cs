namespace Client.Tests;

public class SwipeTests
{
    [Fact]
    public void Nested_pages_pass_on_a_swipe_when_they_have_no_further_page() => WindowStage.Run(stage =>
    {
        var offers = stage.OpenTemplate("Shop/UIGiftBag").Child("Root/Pages");
        int outer = 0, inner = 0;
        foreach (var node in offers.Child("Viewport/Content").Children) node.Active = node.Name == "First";
        offers.OnSwipe(step =>
        {
            outer += step;
            return true;
        });
        offers.Child("Viewport/Content/First/Pages").OnSwipe(step =>
        {
            bool hasPage = inner + step is 0 or 1;
            if (hasPage) inner += step;
            return hasPage;
        });

        const string page = "First/Pages";
        stage.Drag(page, new Vector2(-300, 0));
        Assert.Equal((0, 1), (outer, inner));

        stage.Drag(page, new Vector2(-300, 0));
        stage.Wheel(page, -1);
        stage.Keys("Right");
        Assert.Equal((3, 1), (outer, inner));

        stage.Keys("Left");
        Assert.Equal((3, 0), (outer, inner));
    });
}
