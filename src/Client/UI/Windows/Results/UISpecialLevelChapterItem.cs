using Game.Data;
using static cspb.SpecialAdvState;

namespace Dizi.UI;

/// <summary>One chapter: its rewards, and the time until it opens, the progress in it, or the way to claim it.</summary>
sealed class UISpecialLevelChapterItem
{
    const long Day = 86400;

    readonly SceneObject root;
    readonly Slider slider;
    readonly Text textSlider;
    readonly ItemNewWidget[] cells;
    CLevelSpecialChapter chapter = null!;

    public UISpecialLevelChapterItem(SceneObject row, Action fight)
    {
        (root, slider, textSlider) = (row, row.Get<Slider>("slider"), row.Get<Text>("slider/Text"));
        cells = [.. row.Child("Award_list/ViewPort/Content").Children.Select(cell => new ItemNewWidget(cell))];
        row.Child("button_battle").OnClick(fight);
        row.Child("button_receive").OnClick(Progress.AdventureSpecialGetRewardReq);
    }

    static SpecialLevelGameData Progress => GameData.I.SpecialLevelData;

    public static SpecialAdvState StateOf(CLevelSpecialChapter chapter) =>
        chapter.Id == Progress.CurrChapterID ? Progress.CurrChapterState
        : chapter.Id < Progress.CurrChapterID ? SpecialAdvStateClaimed
        : SpecialAdvStateNotClaim;

    public void SetData(CLevelSpecialChapter shown)
    {
        chapter = shown;
        root.Get<Text>("title/chapter").Value = LocalizationMgr.Format(chapter.Name, chapter.Num);
        var rewards = CH<CReward>.I(chapter.Reward)?.Rewards() ?? [];
        foreach (var (i, cell) in cells.Index())
        {
            cell.SetRootVisible(i < rewards.Count);
            if (i < rewards.Count) cell.SetData(rewards[i]);
        }

        SetChapterItemState();
    }

    public void SetChapterItemState()
    {
        var state = StateOf(chapter);
        long wait = chapter.OpenDay * Day, left = Progress.OpenTime + wait - GameTime.Time / 1000;
        bool ahead = state == SpecialAdvStateNotClaim, waiting = ahead && left > 0, running = ahead && !waiting && chapter.Id == Progress.CurrChapterID;

        root.Child("button_battle").Active = running;
        root.Child("button_receive").Active = state == SpecialAdvStateClaim;
        root.Child("fulfill_icon").Active = root.Child("mask").Active = state == SpecialAdvStateClaimed;
        root.Child("Fill_txt").Active = !ahead;
        root.Child("Unlock_txt").Active = ahead && !waiting && !running;
        slider.SceneObject.Active = waiting || running;
        if (waiting) ShowBar(wait - left, wait, TimeLeft(left));
        if (running) ShowBar(Progress.CurrPassLevel, Progress.CurrChapterMaxLevel, $"{Progress.CurrPassLevel}/{Progress.CurrChapterMaxLevel}");
    }

    static string TimeLeft(long seconds) =>
        seconds > Day ? LocalizationMgr.Format("Countdown_Text", seconds / Day + 1) : global::UI.UIStringUtils.SecondsToFormatTime(seconds, false, false);

    void ShowBar(long done, long all, string label) => (slider.Value, textSlider.Value) = ((float)done / Math.Max(1, all), label);
}
