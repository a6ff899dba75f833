namespace UI;

/// <summary>Banner above an event's page, with the event's title, description and running time.</summary>
public abstract class UIActivityBanner<T>(SceneObject root) : UIActivityModule<T>(root) where T : ActivityBannerModule
{
    /// <summary>The banner alternates between the time left and the dates. Each is shown for this many seconds.</summary>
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
    [PopupField("Reward/BgBtn")] SceneObject rankingButton;

    int secondsShown;

    long TimeLeft => data.EndTime - GameTime.Time;

    bool IsRunning => ActivityData.Brief.CurrentState is ActivityState.Going or ActivityState.ForeCast && TimeLeft > 0;

    /// <summary>Whether clicking a reward calls <see cref="OnRewardItemClick"/>. Otherwise it shows a tooltip for that reward.</summary>
    protected virtual bool HasRankRewards => Places != null;

    List<ActvRankReward>? Places =>
        ActivityMgr.EanbleDebug ? SampleEvents.Places : Data.GetActvRankById(ActId)?.rankRewards;

    public override void UpdateSecond()
    {
        secondsShown++;
        ShowTime();
    }

    protected override void OnInit()
    {
        tipObj.OnClick(ShowRules);
        rankingButton.OnClick(OnRewardItemClick);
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

    /// <summary>Called when the player clicks the rewards. Shows the rewards for every place.</summary>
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
        rankingButton.Active = HasRankRewards;
        UIHelper.FillSlots(rewardList.Children, data.rewards, (slot, reward) =>
        {
            UIItemUtils.SetSingleReward(slot, reward, addTipsEvent: !HasRankRewards);

            // The icons are too small for text.
            UIHelper.SetText(slot, "OwnFront", "");
            UIHelper.SetSummary(slot, "");
            slot.Child("Time").Active = false;
        });
    }

    void ShowTime()
    {
        bool isGoing = IsRunning;
        timerImgAnim.Enabled = isGoing;
        if (isGoing)
            ShowTimeLeft();
        else
            ShowEnded();
    }

    void ShowEnded()
    {
        progress.Value = 1;
        timerImgAnimPointer.LocalRotation = Quaternion.Identity;
        progressTxt.Value = LocalizationMgr.Get("LevelRank_Text06");
    }

    /// <summary>Alternates between the time left and the dates.</summary>
    void ShowTimeLeft()
    {
        progress.Value = TimeLeft / (float)(data.EndTime - data.Startime);

        bool showsDates = secondsShown / PhaseSeconds % 2 == 1;
        progressTxt.Value = showsDates
            ? $"{DateOf(data.Startime)} - {DateOf(data.EndTime - 1000)}" // Midnight counts as the day before.
            : LocalizationMgr.Format("Event_ends", UIHelper.GetFormatTime(TimeLeft));

        bool hasTurned = secondsShown > 0 && secondsShown % PhaseSeconds == 0;
        if (!hasTurned) return;

        progressTxt.Color = progressTxt.Color with { A = 0 };
        Tween.Fade(progressTxt, 1, FadeSeconds);
    }

    static string DateOf(long time) =>
        DateTimeOffset.FromUnixTimeMilliseconds(time).LocalDateTime.ToString("yyyy/MM/dd");
}

/// <summary>A banner without a data module of its own.</summary>
public abstract class UIActivityBanner(SceneObject root) : UIActivityBanner<ActivityBannerModule>(root);
