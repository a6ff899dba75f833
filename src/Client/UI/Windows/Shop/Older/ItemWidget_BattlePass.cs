namespace UI;

/// <summary>A reward of a battle pass, with a small tooltip.</summary>
public sealed class ItemWidget_BattlePass(SceneObject? root) : ItemWidget(root)
{
    const float TipHeight = .5f;

    RewardLook look;

    public void InitData(TypIDVal reward)
    {
        look = RewardLook.Of(reward.typ, reward.ID);
        look.ShowIcon(m_icon);
        look.ShowFrame(m_quality);
        m_num.Alive?.Value = reward.typ == Cfg.AssetType.Vm ? UIStringUtils.ExchangeValue(reward.val) : $"{reward.val}";
    }

    public void ShowTip() => UIItemTip.ShowTip(rootObj.Transform.Position + new Vector3(0, TipHeight, 0), look.Name, look.Description);

    protected override void InitUI() => rootObj.OnClick(ShowTip);
}
