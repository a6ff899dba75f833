namespace Dizi.UI;

/// <summary>One chapter: its rewards, and the time until it opens, the progress in it, or the way to claim it.</summary>
sealed class UISpecialLevelChapterItem
{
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
        var state = StateOf(chapter);
        long wait = chapter.OpenDay * Day;
        long left = Progress.OpenTime + wait - GameTime.Time / 1000;
        bool isClaimed = state == SpecialAdvStateClaimed;
        bool ahead = state == SpecialAdvStateNotClaim;
        bool waiting = ahead && left > 0;
        bool running = ahead && !waiting && chapter.Id == Progress.CurrChapterID;

        btnBattle.Active = running;
        btnClaim.Active = state == SpecialAdvStateClaim;
        goClaimed.Active = isClaimed;
        goMask.Active = isClaimed;
        textDoneGo.Active = !ahead;
        textUnlockGo.Active = ahead && !waiting && !running;
        slider.SceneObject.Active = waiting || running;

        if (waiting) SetChapterOpenCdTime(wait, left);
        if (running) SetChapterProgress(Progress.CurrPassLevel, Progress.CurrChapterMaxLevel);
    }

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
