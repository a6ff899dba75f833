using Game.Data;

namespace DeepUI;

public sealed class UIRewardPopData : PopupData
{
    public string title = "";
    public List<RewardItemPopData> rewardsDatas = [];
}

/// <summary>A titled list whose rows are named "Item".</summary>
public abstract class TitledListPopup : BasePopup
{
    [PopupField("Root/Title/CloseBtn")] SceneObject closeBtn;
    [PopupField("Root/Title/TitleText")] Text topTitle;
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;

    public override bool PopBackEnabled => true;

    protected override void OnStart() => BindClickListener(closeBtn, () => Close());

    protected void Show(string title, int count, Action<SceneObject, int> fill)
    {
        topTitle.Value = title;
        loopListView.SceneObject.Active = count > 0;
        if (count > 0) loopListView.SetRows(count, fill);
    }
}

/// <summary>What each range of places in a ranking wins.</summary>
[Popup("Public/UIRewardPop")]
public sealed class UIRewardPop : TitledListPopup
{
    protected override void OnOpenStart()
    {
        var data = Data as UIRewardPopData ?? new();
        Show(data.title, data.rewardsDatas.Count, (row, index) => new RewardPopItemWidget(row).SetData(data.rewardsDatas[index]));
    }
}

public sealed class RewardPopItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    public void SetData(RewardItemPopData? data)
    {
        if (data == null) return;

        new RankIconWidget(GetChild("Rank")).SetData(data.minRank, data.maxRank);
        var strip = new ItemScrollWidget(GetChild("Reward"));
        if (data.cfgRewards is { Count: > 0 })
            strip.SetData(data.cfgRewards.Where(IsShown).ToList());
        else
            strip.SetData(data.rewards);
    }

    /// <summary>The chronicle's own tokens are no rewards to the player.</summary>
    static bool IsShown(CValTypId_isi reward) => reward.Typ != "item" || CH<CItem>.I(reward.Id) is { Class: not "chronicle" };
}
