namespace UI;

/// <summary>The chest of a draw, with the number of cards that are still in it.</summary>
public sealed class DrawCardChestWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("")] Animation anim;
    [PopupField("Chest")] Image closedBox;
    [PopupField("baoxiang_open")] Image openBox;
    [PopupField("baoxiang_open/ui_baoxiang_open")] SceneObject boxEff1;
    [PopupField("baoxiang_open/ui_baoxiang_empty")] SceneObject boxEff2;
    [PopupField("ChestCard")] SceneObject rewardCountTip;
    [PopupField("ChestCard/ChestNum")] Text rewardCount;

    /// <param name="boxType">Which chest to show. Unlisted numbers show the golden one.</param>
    public void SetBoxInfo(int boxType)
    {
        string variant = boxType switch
        {
            1 => "wood",
            2 => "silver",
            4 => "royal",
            5 => "plum",
            6 => "night",
            7 => "moss",
            8 => "summer",
            9 => "autumn",
            11 => "iron",
            _ => "gold",
        };
        UIHelper.SetImage(closedBox, $"item/chest_{variant}", asyncMode: false);
        UIHelper.SetImage(openBox, $"item/chest_{variant}_open", asyncMode: false);
    }

    /// <summary>Plays one of the chest's clips from its start.</summary>
    public void SetData(string animName)
    {
        anim.Stop();
        anim.Play(animName);
    }

    public void SetChestVisible(bool isOpen)
    {
        closedBox.SceneObject.Active = !isOpen;
        openBox.SceneObject.Active = isOpen;
    }

    /// <summary>Turns the effects of the open chest on or off: sparkles, and a puff of smoke as it opens.</summary>
    public void SetBoxEffVisible(bool sparkles, bool puffs)
    {
        boxEff1.Active = sparkles;
        boxEff2.Active = puffs;
    }

    public void SetRewardCountTipVisible(bool visible) => rewardCountTip.Active = visible;

    public void SetRewardCount(string count)
    {
        rewardCount.Value = count;
        if (rewardCountTip.Active) rewardCountTip.Get<Animation>().Play("ui_baoxiang_jiaobiao");
    }
}
