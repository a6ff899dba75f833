using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace UI;

public sealed class UIHangUpRewardData : PopupData
{
    public List<TypIDVal> rewards = [];

    /// <summary>Whether the rewards fly to the main screen when the popup closes.</summary>
    public bool flyAssets = true;

    /// <summary>Runs once, when the popup is gone.</summary>
    public Action? callBack;
}

/// <summary>The references that the template of the auto-play rewards sets.</summary>
public sealed class UIHangUpRewardPop : UIWidget
{
    public SceneObject GoItemArmy, GoItem, gridRoot, tipsBtn;
    public Slider slider;
    public SceneObject[] progressPoint = [];
    public Text progressText;
}

/// <summary>What a run of automatic fights has brought, and how many of the day's fights are used.</summary>
[Popup("Public/UIAutomaticChallengeAward")]
public sealed class UIHangUpReward : HistoricPopup
{
    /// <summary>Two rows; further ones must be scrolled into sight.</summary>
    const int MostInSight = 10;

    /// <summary>What is shown, and where.</summary>
    readonly List<(TypIDVal Reward, SceneObject Cell)> itemObjList = [];

    [PopupField("Root")] RectTransform sheet;
    [PopupField("Root/BG/Rewards")] RectTransform tray;

    UIHangUpRewardData data = new();

    /// <summary>The height of the sheet without its tray.</summary>
    float sheetHeight;

    /// <summary>The height of the sheet with the highest tray.</summary>
    float mostHeight;

    public override PopupOverlayType OverlayType => PopupOverlayType.None;
    public override bool PopBackEnabled => true;

    UIHangUpRewardPop mWidget => getWidget<UIHangUpRewardPop>()!;

    protected override void OnLoad()
    {
        mostHeight = sheet.Size.Y;
        sheetHeight = mostHeight - tray.Size.Y;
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
        sheet.Size = sheet.Size with { Y = Math.Min(sheetHeight + rewards.Size.Y, mostHeight) };
    }

    protected override void OnHidden()
    {
        if (!data.flyAssets) return;

        GameAudio.PlayAudioInQ5R8(AudioID.UiGoldIn2);
        foreach (var (index, (reward, cell)) in itemObjList.Index())
            UIHelper.ShowFlyEffect([reward], index < MostInSight ? cell.Transform : mWidget.gridRoot.Parent?.Transform);
    }

    protected override void OnClosed()
    {
        itemObjList.ForEach(shown => shown.Cell.DestroyNow());
        itemObjList.Clear();

        var closed = data.callBack;
        data.callBack = null;
        closed?.Invoke();
    }

    /// <summary>Shows a reward. Each soldier has a card of his own.</summary>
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
        int most = stages.HangUpCountOfDay;
        int done = stages.HangUpMaxCount - stages.HangUpLeftCount;
        int step = most / mWidget.progressPoint.Length;
        mWidget.slider.Max = most;
        mWidget.slider.Value = done;
        foreach (var (index, point) in mWidget.progressPoint.Index())
            point.Active = done >= step * (index + 1);
        mWidget.progressText.Value = $"<color=#328C27>{done}</color>/{most}";
    }
}
