namespace UI;

/// <summary>Shows what may be in the arena's chest. A tap beside it hides it.</summary>
public sealed class UIArenaBoxTips
{
    readonly SceneObject _tipsRoot, _tipsMask;
    bool _isInit;

    public UIArenaBoxTips(SceneObject root, SceneObject mask)
    {
        (_tipsRoot, _tipsMask) = (root, mask);
        mask.OnClick(HideTips);
        HideTips();
    }

    public void ShowTips()
    {
        if (!_isInit)
        {
            Fill(_tipsRoot.Child("BG/common"), MetaConfig.Arena_Chest_General_Reward);
            Fill(_tipsRoot.Child("BG/uncommon"), MetaConfig.Arena_Chest_Rare_Reward);
            _isInit = true;
        }
        _tipsRoot.Active = _tipsMask.Active = true;
    }

    public void HideTips() => _tipsRoot.Active = _tipsMask.Active = false;

    static void Fill(SceneObject group, IReadOnlyList<Cfg.ConstConfig.CValTypId_isi> rewards)
    {
        var model = group.Children.First();
        while (group.Children.Count() < rewards.Count) model.Clone(group);
        foreach (var (cell, reward) in group.Children.Zip(rewards)) SetRewardItem(cell, reward);
    }

    static void SetRewardItem(SceneObject cell, Cfg.ConstConfig.CValTypId_isi reward)
    {
        new ItemNewWidget(cell.Child("Item_new")).SetData(new TypIDVal { typ = reward.Typ, ID = reward.Id, val = reward.Val });
        cell.Get<Text>("name").Value = RewardLook.Of(reward.Typ, reward.Id).Name;
    }
}
