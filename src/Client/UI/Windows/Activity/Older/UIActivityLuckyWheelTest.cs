namespace UI;

/// <summary>Developer tool that spins the lucky wheel to random fields without the server, to check the animation.</summary>
[Popup("Activity/UIActivityLuckyWheelTest")]
public sealed class UIActivityLuckyWheelTest : HistoricPopupLayer
{
    const string Content = "Root/Animation/content/";
    const int Fields = 12;
    const int SpinsPerSeries = 5;
    const float PauseSeconds = .3f;

    [PopupField(Content + "GetOneBtn")] SceneObject getOneBtn;
    [PopupField(Content + "GetFiveBtn")] SceneObject getFiveBtn;
    [PopupField(Content + "TurnTableImg")] Transform turnTableCircle;

    readonly Queue<int> targets = [];
    WheelSpin spin = null!;
    NTimer.Timer? resting;
    bool isPlaying;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    public override bool PopBackEnabled => true;

    protected internal override void OnBack() => RunIfIdle(() => Close());

    protected override void OnLoad()
    {
        spin = new(turnTableCircle);
        sceneObject.Child(Content + "Title/Title/CloseBtn").OnClick(OnBack);
        getOneBtn.OnClick(() => RunIfIdle(() => Spin(1)));
        getFiveBtn.OnClick(() => RunIfIdle(() => Spin(SpinsPerSeries)));
    }

    protected override void OnShown() => UpdateEnable = true;

    protected override void OnUpdate(float deltaTime) => spin.Update(deltaTime);

    protected override void OnHidden()
    {
        NTimer.SafeDestroy(ref resting);
        spin.Stop();
        targets.Clear();
        SetPlaying(false);
    }

    void RunIfIdle(Action act)
    {
        if (isPlaying)
            FloatTips.FloatMsg("The wheel is still spinning.");
        else
            act();
    }

    void Spin(int times)
    {
        for (int i = 0; i < times; i++) targets.Enqueue(Random.Shared.Next(Fields) + 1);
        D.Log("The wheel will stop at {0}.", string.Join(' ', targets));
        SetPlaying(true);
        StartTurn();
    }

    void StartTurn()
    {
        if (!targets.TryDequeue(out int field))
        {
            SetPlaying(false);
            return;
        }

        FloatTips.FloatMsg($"To field {field}");
        spin.StopAt(field, () => resting = NTimer.CountDownNoPool(PauseSeconds, StartTurn));
    }

    void SetPlaying(bool playing)
    {
        isPlaying = playing;
        foreach (var button in (SceneObject[])[getOneBtn, getFiveBtn])
            foreach (var image in button.AllBelow<Image>(inactive: true)) image.Grey = playing;
    }
}
