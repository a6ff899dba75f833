namespace Dizi.UI;

/// <summary>A chapter with its rewards. Shows the time until it opens, its progress, or a button to claim the rewards.</summary>
sealed class UISpecialLevelChapterItem
{
    /// <summary>State of a chapter. Locked means that its day has come, but an earlier chapter's reward hasn't been claimed yet.</summary>
    enum Phase { Waiting, Locked, Running, Won, Claimed }

    /// <summary>In seconds.</summary>
    const long Day = TimeSpan.SecondsPerDay;

    readonly SceneObject btnBattle, btnClaim, goClaimed, goMask, textDoneGo, textUnlockGo;
    readonly Slider slider;
    readonly Text textTitle, textSlider;
    readonly ItemNewWidget[] cells;
    CLevelSpecialChapter chapter = null!;

    public UISpecialLevelChapterItem(SceneObject row, Action fight)
    {
        textTitle = row.Get<Text>("title/chapter");
        slider = row.Get<Slider>("slider");
        textSlider = row.Get<Text>("slider/Text");
        btnBattle = row.Child("button_battle");
        btnClaim = row.Child("button_receive");
        goClaimed = row.Child("fulfill_icon");
        goMask = row.Child("mask");
        textDoneGo = row.Child("Fill_txt");
        textUnlockGo = row.Child("Unlock_txt");
        cells = [.. row.Child("Award_list/ViewPort/Content").Children.Select(cell => new ItemNewWidget(cell))];
        btnBattle.OnClick(fight);
        btnClaim.OnClick(Progress.AdventureSpecialGetRewardReq);
    }

    static SpecialLevelGameData Progress => SpecialLevelGameData.I;

    public static SpecialAdvState StateOf(CLevelSpecialChapter chapter) =>
        chapter.Id == Progress.CurrChapterID ? Progress.CurrChapterState
        : chapter.Id < Progress.CurrChapterID ? SpecialAdvStateClaimed
        : SpecialAdvStateNotClaim;

    public void SetData(CLevelSpecialChapter shown)
    {
        chapter = shown;
        textTitle.Value = LocalizationMgr.Format(chapter.Name, chapter.Num);
        UIHelper.FillSlots(cells, CH<CReward>.I(chapter.Reward)?.Rewards() ?? [], (cell, reward) => cell.SetData(reward));

        SetChapterItemState();
    }

    public void SetChapterItemState()
    {
        long wait = chapter.OpenDay * Day;
        long left = Progress.OpenTime + wait - GameTime.Time / 1000;
        var phase = PhaseAt(left);

        btnBattle.Active = phase == Phase.Running;
        btnClaim.Active = phase == Phase.Won;
        goClaimed.Active = phase == Phase.Claimed;
        goMask.Active = phase == Phase.Claimed;
        textDoneGo.Active = phase is Phase.Won or Phase.Claimed;
        textUnlockGo.Active = phase == Phase.Locked;
        slider.SceneObject.Active = phase is Phase.Waiting or Phase.Running;

        if (phase == Phase.Waiting) SetChapterOpenCdTime(wait, left);
        if (phase == Phase.Running) SetChapterProgress(Progress.CurrPassLevel, Progress.CurrChapterMaxLevel);
    }

    /// <param name="secondsLeft">Time until the chapter's day; zero or less once that has come.</param>
    Phase PhaseAt(long secondsLeft) => StateOf(chapter) switch
    {
        SpecialAdvStateClaimed => Phase.Claimed,
        SpecialAdvStateClaim => Phase.Won,
        _ when secondsLeft > 0 => Phase.Waiting,
        _ when chapter.Id == Progress.CurrChapterID => Phase.Running,
        _ => Phase.Locked,
    };

    void SetChapterOpenCdTime(long wait, long left) => ShowBar(wait - left, wait, UIHelper.Colored(TimeLeft(left), "loss"));

    void SetChapterProgress(int won, int all) => ShowBar(won, all, $"{won}/{all}");

    static string TimeLeft(long seconds) =>
        seconds > Day ? LocalizationMgr.Format("Countdown_Text", seconds / Day + 1)
        : global::UI.UIStringUtils.SecondsToFormatTime(seconds);

    void ShowBar(long done, long all, string label)
    {
        slider.Value = (float)done / Math.Max(1, all);
        textSlider.Value = label;
    }
}
