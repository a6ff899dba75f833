namespace UI;

[Later("Shop")]
public sealed class UIShowReward : UIBase
{
    public override string assetPath => "Shop/UIShowReward";

    public void ShowOneReward(TypIDVal reward) { }

    public void ShowFourReward(List<TypIDVal> rewards) { }
}
