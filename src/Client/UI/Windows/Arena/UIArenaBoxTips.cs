namespace UI;

/// <summary>Shows the possible contents of the arena's chest. Clicking the mask or pressing Escape hides them.</summary>
public sealed class UIArenaBoxTips
{
    readonly SceneObject tipsRoot, tipsMask;
    bool isInit;

    public UIArenaBoxTips(SceneObject root, SceneObject mask)
    {
        tipsRoot = root;
        tipsMask = mask;
        mask.OnClick(HideTips);
        HideTips();
    }

    public void ShowTips()
    {
        if (!isInit)
        {
            Fill(tipsRoot.Child("BG/common"), MetaConfig.Arena_Chest_General_Reward);
            Fill(tipsRoot.Child("BG/uncommon"), MetaConfig.Arena_Chest_Rare_Reward);
            isInit = true;
        }

        SetVisible(true);
    }

    public void HideTips() => SetVisible(false);

    void SetVisible(bool isVisible)
    {
        tipsMask.Active = isVisible;
        tipsRoot.Active = isVisible;
    }

    static void Fill(SceneObject group, IReadOnlyList<Cfg.ConstConfig.CValTypId_isi> rewards) =>
        UIHelper.FillList(group, rewards, SetRewardItem);

    static void SetRewardItem(SceneObject cell, Cfg.ConstConfig.CValTypId_isi reward)
    {
        new ItemNewWidget(cell.Child("Item_new")).SetData(new TypIDVal { typ = reward.Typ, ID = reward.Id, val = reward.Val });
        cell.Get<Text>("name").Value = RewardLook.Of(reward.Typ, reward.Id).Name;
    }
}
