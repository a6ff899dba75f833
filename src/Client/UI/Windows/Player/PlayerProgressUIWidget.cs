namespace UI;

/// <summary>
/// The strip of one progress notice. It tells its window, in every frame from then on, when 3 and when 5 seconds have passed.
/// </summary>
public sealed class PlayerProgressUIWidget : UIWidget
{
    const int CountForm = 1, PlaceForm = 2, IconForm = 3;
    const float ShortSeconds = 3, LongSeconds = 5;

    public SceneObject rootItem;

    /// <summary>One for each form of notice.</summary>
    public SceneObject[] states = [];

    public Text des_st1, count_st1, des_st2, coord_st2, des_st3;
    public Slider slider_friend_st1;
    public SceneObject gains_st3;
    public Image state_icon_st2, state_icon_st3;
    public Animator? mAnimator;

    Phase phase;

    /// <summary>The seconds since the phase began.</summary>
    float countTime;

    enum Phase { Idle, Shown, Folding }

    public PlayerProgressData? mCurData { get; private set; }
    public bool IsPlaying => phase == Phase.Shown;
    public bool IsPlayCollect => phase == Phase.Folding;

    public void PlaySate(PlayerProgressData data)
    {
        Fill(data);
        mCurData = data;
        Begin(Phase.Shown);
        rootItem.Active = true;
        mAnimator.Alive?.Play("UIPlayerProgress_BG2_01");
    }

    /// <summary>Folds the strip away and stops the clock.</summary>
    public void PlayCollect()
    {
        Begin(Phase.Folding);
        mAnimator.Alive?.Play("UIPlayerProgress_BG2_02");
    }

    /// <summary>Ends the notice's time at once.</summary>
    public void PlayeNext()
    {
        if (IsPlaying) countTime = LongSeconds;
    }

    public void StopSate()
    {
        mCurData?.Release();
        mCurData = null;
        Begin(Phase.Idle);
        rootItem.Active = false;
    }

    /// <summary>Fills the form that the notice's row names. One of an unknown form shows its text, as the third does.</summary>
    void Fill(PlayerProgressData data)
    {
        var row = CH<CReminderTips>.I(data.id);
        int form = row?.Type is CountForm or PlaceForm ? row.Type : IconForm;
        foreach (var (index, state) in states.Index()) state.Active = index == form - 1;

        foreach (var text in (ReadOnlySpan<Text>)[des_st1, des_st2, des_st3]) text.Value = data.des;
        count_st1.Value = $"{data.num}/{data.num}";
        slider_friend_st1.Value = 1;
        coord_st2.Value = $"x:{data.x} y:{data.y}";
        RewardLook.ShowGains(gains_st3, data.gains);
        if (form != CountForm && row is { Icon: not "" })
            UIHelper.SetImage(form == PlaceForm ? state_icon_st2 : state_icon_st3, row.Icon);
    }

    void Begin(Phase next)
    {
        phase = next;
        countTime = 0;
    }

    protected override void OnUpdate()
    {
        if (!IsPlaying) return;

        countTime += Clock.Delta;
        if (countTime >= ShortSeconds)
            EventMgr.FireEvent(countTime >= LongSeconds ? TEventType.PlayerProgress5TimeCheck : TEventType.PlayerProgress3TimeCheck);
    }
}
