namespace UI;

public sealed class UIDragonKingGiftData : PopupData
{
    public List<TypIDVal> rewards = [];
}

/// <summary>Shows the dragon's gift, and when the next one is due.</summary>
[Popup("MainCity/UIDragonKingGift")]
public sealed class UIDragonKingGift : HistoricPopup
{
    [PopupField("Root/Reward/ItemGrid")] UIGrid grid;
    [PopupField("Root/Reward/OneItem")] CommonItem single;
    [PopupField("Root/Time")] SceneObject countdown;
    [PopupField("Root/Time/Text")] Text timeLeft;

    readonly List<CommonItem> showItems = [];

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child("Root/Button").OnClick(Receive);

    protected override void OnShown()
    {
        var rewards = ((UIDragonKingGiftData)Data!).rewards;
        grid.Clear();
        showItems.Clear();
        single.SceneObject.Active = rewards.Count == 1;
        foreach (var reward in rewards)
        {
            var item = rewards.Count == 1 ? single : grid.AddItem<CommonItem>();
            item.InitData(new CommonItem.ItemData(reward));
            showItems.Add(item);
        }

        Every(1, ShowTime);
        ShowTime();
    }

    void ShowTime()
    {
        long left = (DragonData.I.mOnlineReward?.onlineRewardObj?.EndTime ?? 0) * 1000 - GameTime.Time;
        countdown.Active = left > 0;
        if (left > 0)
            timeLeft.Value = LocalizationMgr.Format("Dragon_gift_time", UIStringUtils.CommonFormatTime(left));
    }

    void Receive()
    {
        showItems.ForEach(item => item.Fly());
        Hide();
    }
}
