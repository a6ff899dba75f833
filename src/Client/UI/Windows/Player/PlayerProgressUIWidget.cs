namespace UI;

/// <summary>
/// Displays a single progress notice. Once 3 seconds have passed, it notifies its window every frame; from 5 seconds on, with another
/// event.
/// </summary>
public sealed class PlayerProgressUIWidget : UIWidget
{
    const int CountLayout = 1, PositionLayout = 2, IconLayout = 3;
    const float MinSeconds = 3, MaxSeconds = 5;

    public SceneObject rootItem;

    /// <summary>One node for each layout of a notice.</summary>
    public SceneObject[] states = [];

    public Text des_st1, count_st1, des_st2, coord_st2, des_st3;
    public Slider slider_friend_st1;
    public SceneObject gains_st3;
    public Image state_icon_st2, state_icon_st3;
    public Animator? mAnimator;

    Phase phase;

    /// <summary>Seconds for which the notice has been shown.</summary>
    float countTime;

    enum Phase { Idle, Shown, Folding }

    public PlayerProgressData? mCurData { get; private set; }
    public bool IsPlaying => phase == Phase.Shown;
    public bool IsPlayCollect => phase == Phase.Folding;

    public void PlaySate(PlayerProgressData data)
    {
        Fill(data);
        mCurData = data;
        EnterPhase(Phase.Shown);
        rootItem.Active = true;
        mAnimator.Alive?.Play("UIPlayerProgress_BG2_01");
    }

    /// <summary>Plays the closing animation and stops the timer.</summary>
    public void PlayCollect()
    {
        EnterPhase(Phase.Folding);
        mAnimator.Alive?.Play("UIPlayerProgress_BG2_02");
    }

    /// <summary>Makes the notice's time run out immediately.</summary>
    public void PlayeNext()
    {
        if (IsPlaying) countTime = MaxSeconds;
    }

    public void StopSate()
    {
        mCurData?.Release();
        mCurData = null;
        EnterPhase(Phase.Idle);
        rootItem.Active = false;
    }

    /// <summary>Fills the layout specified by the notice's table row. Unknown layouts use the third one.</summary>
    void Fill(PlayerProgressData data)
    {
        var row = CH<CReminderTips>.I(data.id);
        int form = row?.Type is CountLayout or PositionLayout ? row.Type : IconLayout;
        foreach (var (index, state) in states.Index()) state.Active = index == form - 1;

        foreach (var text in (ReadOnlySpan<Text>)[des_st1, des_st2, des_st3]) text.Value = data.des;
        count_st1.Value = $"{data.num}/{data.num}";
        slider_friend_st1.Value = 1;
        coord_st2.Value = $"x:{data.x} y:{data.y}";
        RewardLook.ShowGains(gains_st3, data.gains);
        if (form != CountLayout && row is { Icon: not "" })
            UIHelper.SetImage(form == PositionLayout ? state_icon_st2 : state_icon_st3, row.Icon);
    }

    void EnterPhase(Phase next)
    {
        phase = next;
        countTime = 0;
    }

    protected override void OnUpdate()
    {
        if (!IsPlaying) return;

        countTime += Clock.Delta;
        if (countTime >= MinSeconds)
            EventMgr.FireEvent(countTime >= MaxSeconds ? TEventType.PlayerProgress5TimeCheck : TEventType.PlayerProgress3TimeCheck);
    }
}
