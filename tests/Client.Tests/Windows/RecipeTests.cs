namespace Client.Tests;

public class RecipeTests
{
    /// <summary>Keys are the names of the figures in the sample that show the animations.</summary>
    static readonly Dictionary<string, Func<UIAction>> Recipes = new()
    {
        ["NumChange"] = UIActionCreator.NumChangeAction,
        ["Appear"] = () => UIActionCreator.PopAppearAction(useNewType: true),
        ["Disappear"] = () => UIActionCreator.PopDisappearAction(useNewType: true),
        ["Rock"] = UIActionCreator.RockAction,
        ["Advance"] = () => UIActionCreator.AdvanceButtonAction(Vector3.One, Vector3.Zero),
        ["Press"] = () => UIActionCreator.ButtonPressAction(Vector3.One),
        ["Release"] = () => UIActionCreator.ButtonReleaseAction(Vector3.One),
        ["Plain"] = () => UIActionCreator.PopAppearAction(useNewType: false),
    };

    internal static void StartAll(WindowStage stage)
    {
        var root = stage.OpenTemplate("Samples/Recipes").Child("Root");
        foreach (var (name, recipe) in Recipes) UIActionMgr.RunAction(root.Child(name), recipe());
    }

    /// <summary>Records a value of the figure after each frame for three seconds.</summary>
    static (List<float> Values, UIAction Action) Watch(WindowStage stage, string name, Func<RectTransform, float> value)
    {
        var figure = stage.OpenTemplate("Samples/Recipes").Child($"Root/{name}");
        var action = Recipes[name]();
        UIActionMgr.RunAction(figure, action);
        List<float> values = [value(figure.RectTransform)];
        for (float time = 0; time < 3; time += Stage.FrameTime)
        {
            stage.Frames();
            values.Add(MathF.Round(value(figure.RectTransform), 2));
        }

        return (values, action);
    }

    [Theory]
    [InlineData("NumChange", 1, 1.5f, 1)]
    [InlineData("Appear", .5f, 1.05f, 1)]
    [InlineData("Plain", .5f, 1, 1)]
    [InlineData("Disappear", 0, 1.05f, 0)]
    [InlineData("Press", .88f, 1, .88f)]
    [InlineData("Release", .95f, 1.1f, 1)]
    public void A_scaling_animation_reaches_its_extremes_and_ends(
        string name, float least, float most, float last) => WindowStage.Run(stage =>
    {
        var (sizes, action) = Watch(stage, name, figure => figure.LocalScale.X);

        Assert.Equal(least, sizes.Min());
        Assert.Equal(most, sizes.Max());
        Assert.Equal(last, sizes[^1]);
        Assert.True(action.IsEnd());
    });

    [Theory]
    [InlineData("Rock", -10, 10)]
    [InlineData("Advance", -8, 12.5f)]
    public void An_endless_animation_keeps_swinging_without_drifting(string name, float least, float most) => WindowStage.Run(stage =>
    {
        var (swings, action) =
            Watch(stage, name, figure => name == "Rock" ? (figure.LocalEuler.Z + 540) % 360 - 180 : figure.AnchoredPosition.Y);
        var later = swings[(swings.Count / 2)..];

        Assert.Equal(least, later.Min());
        Assert.Equal(most, later.Max());
        Assert.False(action.IsEnd());
    });
}
