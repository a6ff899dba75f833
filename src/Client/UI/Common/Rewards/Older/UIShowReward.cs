namespace UI;

/// <summary>Shows one reward, or a row of up to four, that pops up on top of everything and fades out. It ignores touches.</summary>
public sealed class UIShowReward : UIBase
{
    const string Main = "CentreOther/Animation/Main/";

    Group rewardOne = null!, rewardFour = null!;

    public override string assetPath => "Tavern/Ui8014Reward";
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override bool MissIfPop => true;
    public override int SortingLayer => CustomSortingLayer.Dialog;
    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void ShowOneReward(TypIDVal reward) => Play(rewardOne, [reward]);

    /// <summary>Shows the first four.</summary>
    public void ShowFourReward(IReadOnlyList<TypIDVal> rewards) => Play(rewardFour, rewards);

    protected override void OnLoad()
    {
        rewardOne = new(sceneObject.Child(Main + "RewardOne"), slotCount: 1, "RewarOne");
        rewardFour = new(sceneObject.Child(Main + "RewardFour"), slotCount: 4, "RewarFour");
    }

    void Play(Group group, IReadOnlyList<TypIDVal> rewards)
    {
        if (!Showed) Show();
        rewardOne.SetRootVisible(false);
        rewardFour.SetRootVisible(false);
        group.Play(rewards);
    }

    sealed class Group(SceneObject root, int slotCount, string clip) : UIWidgetBase(root)
    {
        [PopupField("Animation")] Animation player;

        readonly UIMailBattleReport.RewardItem[] slots =
            [.. Enumerable.Range(1, slotCount)
                .Select(number => UIItemUtils.GetReward(root.Child($"Animation/ItemIcon0{number}/sp_icon_item")))];

        public void Play(IReadOnlyList<TypIDVal> rewards)
        {
            foreach (var (index, slot) in slots.Index()) slot._root!.Parent!.Active = index < rewards.Count;
            foreach (var (slot, reward) in slots.Zip(rewards))
                UIItemUtils.SetSingleReward(slot, reward, addTipsEvent: false);
            SetRootVisible(true);
            player.Play(clip);
        }
    }
}
