namespace UI;

/// <summary>An item cell with the name beside it, for the rows of a bubble.</summary>
public class BubbleItemWidget(SceneObject? root) : BagItemNewWidget(root)
{
    [PopupField("Desc", mandatory: false)] Text? bubbleText;

    public override void SetDesc(string desc) => bubbleText.Alive?.Value = desc;

    public override void SetData(CValTypId_isi? reward, bool needTips = true, bool needName = false, bool needCount = true)
    {
        base.SetData(reward, needTips, needName, needCount);
        if (reward != null) SetDesc(RewardLook.Of(reward.Typ, reward.Id).Name);
    }

    public override void SetData(TypIDVal? reward, bool needTips = true, bool needName = false, bool needCount = true, bool needBg = true)
    {
        base.SetData(reward, needTips, needName, needCount, needBg);
        if (reward != null) SetDesc(RewardLook.Of(reward.typ, reward.ID).Name);
    }
}
