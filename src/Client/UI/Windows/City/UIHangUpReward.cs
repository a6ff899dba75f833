using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace UI;

public sealed class UIHangUpRewardData : PopupData
{
    public List<TypIDVal> rewards = [];

    /// <summary>Whether the rewards fly to the main screen when the popup closes.</summary>
    public bool flyAssets = true;

    /// <summary>Called once, when the popup has closed.</summary>
    public Action? callBack;
}

/// <summary>Template references of the auto-play rewards.</summary>
public sealed class UIHangUpRewardPop : UIWidget
{
    public SceneObject GoItemArmy, GoItem, gridRoot, tipsBtn;
    public Slider slider;
    public SceneObject[] progressPoint = [];
    public Text progressText;
}

/// <summary>Rewards of a series of automatic fights, and the number of today's fights that are used up.</summary>
[Popup("Public/UIAutomaticChallengeAward")]
public sealed class UIHangUpReward : HistoricPopup
{
    /// <summary>Number of rewards visible without scrolling, in two rows.</summary>
    const int MaxVisible = 10;

    /// <summary>The rewards and the cells that show them.</summary>
    readonly List<(TypIDVal Reward, SceneObject Cell)> itemObjList = [];

    [PopupField("Root")] RectTransform sheet;
    [PopupField("Root/BG/Rewards")] RectTransform tray;

    UIHangUpRewardData data = new();

    /// <summary>Height of the window without the rewards.</summary>
    float sheetHeight;

    /// <summary>Height of the window with the maximum number of visible rewards.</summary>
    float maxSheetHeight;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;
    public override bool PopBackEnabled => true;

    UIHangUpRewardPop mWidget => getWidget<UIHangUpRewardPop>()!;

    protected override void OnLoad()
    {
        maxSheetHeight = sheet.Size.Y;
        sheetHeight = maxSheetHeight - tray.Size.Y;
        sceneObject.Child("Root/BG/GetBtn").OnClick(Hide);
        mWidget.tipsBtn.OnClick(() =>
            UIBubbleTipsMgr.I.ShowTip("", LocalizationMgr.Get("LC_Ai_Fight_Level_tips"), 0, mWidget.tipsBtn.Transform));
    }

    protected override void OnShown()
    {
        GameAudio.PlayAudioInQ5R8(AudioID.RewardCommonPopUp);
        data = Data as UIHangUpRewardData ?? new();
        foreach (var reward in UIHelper.FormtRewards(data.rewards)) Add(reward);
        UpdateProgress();

        var rewards = mWidget.gridRoot.RectTransform;
        rewards.LayoutNow();
        sheet.Size = sheet.Size with { Y = Math.Min(sheetHeight + rewards.Size.Y, maxSheetHeight) };
    }

    protected override void OnHidden()
    {
        if (!data.flyAssets) return;

        GameAudio.PlayAudioInQ5R8(AudioID.UiGoldIn2);
        foreach (var (index, (reward, cell)) in itemObjList.Index())
            UIHelper.ShowFlyEffect([reward], index < MaxVisible ? cell.Transform : mWidget.gridRoot.Parent?.Transform);
    }

    protected override void OnClosed()
    {
        itemObjList.ForEach(shown => shown.Cell.DestroyNow());
        itemObjList.Clear();

        var closed = data.callBack;
        data.callBack = null;
        closed?.Invoke();
    }

    /// <summary>Shows a reward. Each soldier gets a separate card.</summary>
    void Add(TypIDVal reward)
    {
        if (reward.typ != ConfigID.soldierTyp)
        {
            UIItemNewUtils.SetData(AddCell(mWidget.GoItem, reward), reward);
            return;
        }

        for (int card = 0; card < reward.val; card++)
            UIItemUtils.SetArmy(AddCell(mWidget.GoItemArmy, reward), reward.ID);
    }

    SceneObject AddCell(SceneObject prototype, TypIDVal reward)
    {
        var cell = prototype.Clone(mWidget.gridRoot);
        cell.Active = true;
        itemObjList.Add((reward, cell));
        return cell;
    }

    void UpdateProgress()
    {
        var stages = LevelGameData.I;
        int maxCount = stages.DailyHangUpCount;
        int done = stages.HangUpMaxCount - stages.HangUpLeftCount;
        int step = maxCount / mWidget.progressPoint.Length;
        mWidget.slider.Max = maxCount;
        mWidget.slider.Value = done;
        foreach (var (index, point) in mWidget.progressPoint.Index())
            point.Active = done >= step * (index + 1);
        mWidget.progressText.Value = $"<color=#328C27>{done}</color>/{maxCount}";
    }
}
