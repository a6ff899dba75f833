namespace UI;

/// <summary>A task of an event: the part "task-line".</summary>
public sealed class EventTaskLine(SceneObject root) : UIWidgetBase(root)
{
    public const string ClaimButton = "ReceiveBtn";

    [PopupField("Title")] Text title;
    [PopupField("Num")] Text num;
    [PopupField("Reward/Content")] SceneObject rewardContent;
    [PopupField("GoBtn")] SceneObject goBtn;
    [PopupField(ClaimButton)] SceneObject receiveBtn;
    [PopupField("ReceiveText")] SceneObject receiveText;

    /// <param name="marksRest">Whether to show the progress in red until the task is done.</param>
    public void Show(string text, string done, string count, QuestState state, List<TypIDVal> rewards, bool marksRest = false)
    {
        string progress = marksRest && state == QuestStateGoOn ? UIHelper.Colored(done, "bad") : done;
        title.Value = text;
        num.Value = $"{progress}/{count}";
        goBtn.Active = state == QuestStateGoOn;
        receiveBtn.Active = state == QuestStateFinish;
        receiveText.Active = state == QuestStateReward;
        UIActivityModule.FillRewards(rewardContent, rewards);
    }

    public void HideGoButton() => goBtn.Active = false;

    public void OnGo(Action go) => goBtn.OnClick(() =>
    {
        if (!RunningClick.IsClaiming) go();
    });

    /// <param name="claim">Called with the button, which stays hidden until the task is shown again.</param>
    public void OnClaim(Action<SceneObject> claim) => receiveBtn.OnClick(() =>
    {
        receiveBtn.Active = false;
        claim(receiveBtn);
    });
}
