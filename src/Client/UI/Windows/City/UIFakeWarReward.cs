namespace UI;

[Later("City")]
public sealed class UIFakeWarReward : UIBase
{
    public override string assetPath => "";
}

[Later("City")]
public sealed class UIFakeWarRewardPopData : UIData;
