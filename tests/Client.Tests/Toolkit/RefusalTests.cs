namespace Client.Tests;

public class RefusalTests
{
    const string Rank = "UNION_no_jurisdiction";

    [Fact]
    public void A_button_with_a_refusal_reason_is_grey_and_shows_the_reason_on_any_use() => WindowStage.Run(stage =>
    {
        int used = 0, held = 0;
        string? reason = Rank;
        var button = stage.OpenTemplate("Samples/Note").Child("Root/OKBtn");
        button.OnClick(() => used++, unless: () => reason);
        button.AddListener(EventTriggerType.LongPressBegin, (_, _) => held++);
        Action[] ways =
        [
            () => stage.Click("OKBtn"),
            () => button.Get<EventTriggerListener>().OnPointerClick(new()), // with Enter
            () => stage.Hold("OKBtn", .6f),
        ];

        foreach (var use in ways)
        {
            use();
            stage.Frames(2);
            Assert.Equal(LocalizationMgr.Get(Rank), stage.Toast);
            Assert.True(IsGrey(button));
            Assert.Equal(0, used);
            Assert.Equal(0, held);
            stage.Seconds(4);
        }

        // The button notices the change by itself.
        reason = null;
        stage.Seconds(.2f);
        Assert.False(IsGrey(button));
        foreach (var use in ways)
        {
            use();
            stage.Frames(2);
        }

        Assert.Equal(2, used);
        Assert.Equal(1, held);
        Assert.Null(stage.Toast);
    });

    [Fact]
    public void A_refusal_reason_can_lead_to_another_action() => WindowStage.Run(stage =>
    {
        List<string> done = [];
        var button = stage.OpenTemplate("Samples/Note").Child("Root/OKBtn");
        button.OnClick(() => done.Add("bought"), unless: () => new Reason("", () => done.Add("led to more")));

        stage.Click("OKBtn");

        Assert.Equal(["led to more"], done);
        Assert.Null(stage.Toast);
    });

    /// <summary>Rows of a list are copied, and refilled again and again.</summary>
    [Fact]
    public void Copied_and_refilled_rows_look_as_their_own_refusal_reasons_say() => WindowStage.Run(stage =>
    {
        var row = stage.OpenTemplate("Samples/Note").Child("Root/OKBtn");
        row.OnClick(() => { }, unless: () => Rank);
        stage.Frames(2);
        var copy = row.Clone(row.Parent!);
        copy.OnClick(() => { }, unless: () => null);
        row.OnClick(() => { });
        stage.Frames(2);

        Assert.False(IsGrey(row));
        Assert.False(IsGrey(copy));
    });

    static bool IsGrey(SceneObject button) => button.FindBelow<Image>()!.Grey;
}
