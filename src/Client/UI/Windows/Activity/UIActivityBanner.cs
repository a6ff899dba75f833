namespace UI;

/// <summary>The banner over the page of an event: what it is about and how long it runs.</summary>
public abstract class UIActivityBanner<T>(SceneObject root) : UIActivityModule<T>(root) where T : ActivityBannerModule
{
    /// <summary>The banner shows the time that is left and the dates in turn, each for this many seconds.</summary>
    const int PhaseSeconds = 6;

    const float FadeSeconds = 2;

    [PopupField("Title")] protected Text title;
    [PopupField("Desc")] protected Text desc;
    [PopupField("Slider")] Slider progress;
    [PopupField("Slider/Text")] Text progressTxt;
    [PopupField("BG/Picture")] Image bannerImg;
    [PopupField("Clock")] Animator timerImgAnim;
    [PopupField("Clock/Point1")] Transform timerImgAnimPointer;
    [PopupField("Info")] protected SceneObject tipObj;
    [PopupField("Reward/List")] SceneObject rewardList;
    [PopupField("Reward/BgBtn")] SceneObject placesButton;

    int secondsShown;

    long TimeLeft => data.EndTime - GameTime.Time;

    bool IsGoing => ActivityData.Brief.CurrentState is ActivityState.Going or ActivityState.ForeCast && TimeLeft > 0;

    /// <summary>Whether the prizes lead to a list of places. Otherwise each prize tells what it is.</summary>
    protected virtual bool HasPlaces => Places != null;

    List<ActvRankReward>? Places =>
        ActivityMgr.EanbleDebug ? MadeUpEvents.Places : Data.GetActvRankById(ActId)?.rankRewards;

    public override void UpdateSecond()
    {
        secondsShown++;
        ShowTime();
    }

    protected override void OnInit()
    {
        tipObj.OnClick(ShowRules);
        placesButton.OnClick(OnRewardItemClick);
    }

    protected override void OnRefresh()
    {
        title.Value = LocalizationMgr.Get(data.Title);
        desc.Value = LocalizationMgr.Get(data.Desc);
        tipObj.Active = data.Tips != "";
        UIHelper.SetImage(bannerImg, data.BannerImg, "Activity");
        FillSlots();
        ShowTime();
    }

    protected override void OnOpened() => secondsShown = 0;

    /// <summary>Called when the player has clicked on the prizes: shows those of all places.</summary>
    protected virtual void OnRewardItemClick()
    {
        if (Places is { } places)
        {
            PopupManager.I.ShowPanel<UIActivityPassLevelRankReward>(
                new UIActivityPassLevelRankRewardData { activityId = ActId, actvRankRewards = places });
        }
    }

    protected void ShowRules() =>
        PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData { activityId = ActId, rules = data.Tips });

    void FillSlots()
    {
        placesButton.Active = HasPlaces;
        UIHelper.FillSlots(rewardList.Children, data.rewards, (slot, reward) =>
        {
            UIItemUtils.SetSingleReward(slot, reward, addTipsEvent: !HasPlaces);

            // So small a picture has no room for words.
            UIHelper.SetText(slot, "OwnFront", "");
            UIHelper.SetSummary(slot, "");
            slot.Child("Time").Active = false;
        });
    }

    void ShowTime()
    {
        bool isGoing = IsGoing;
        timerImgAnim.Enabled = isGoing;
        if (isGoing)
            ShowRest();
        else
            ShowOver();
    }

    void ShowOver()
    {
        progress.Value = 1;
        timerImgAnimPointer.LocalRotation = Quaternion.Identity;
        progressTxt.Value = LocalizationMgr.Get("LevelRank_Text06");
    }

    /// <summary>Shows how much time is left, in turn with the dates.</summary>
    void ShowRest()
    {
        progress.Value = TimeLeft / (float)(data.EndTime - data.Startime);

        bool showsDates = secondsShown / PhaseSeconds % 2 == 1;
        progressTxt.Value = showsDates
            ? $"{DateOf(data.Startime)} - {DateOf(data.EndTime - 1000)}" // What ends at midnight ends on the day before.
            : LocalizationMgr.Format("Event_ends", UIHelper.GetFormatTime(TimeLeft));

        bool hasTurned = secondsShown > 0 && secondsShown % PhaseSeconds == 0;
        if (!hasTurned) return;

        progressTxt.Color = progressTxt.Color with { A = 0 };
        Tween.Fade(progressTxt, 1, FadeSeconds);
    }

    static string DateOf(long time) =>
        DateTimeOffset.FromUnixTimeMilliseconds(time).LocalDateTime.ToString("yyyy/MM/dd");
}

/// <summary>A banner that shows only what all show.</summary>
public abstract class UIActivityBanner(SceneObject root) : UIActivityBanner<ActivityBannerModule>(root);
