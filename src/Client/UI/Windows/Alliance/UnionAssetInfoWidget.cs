namespace UI;

/// <summary>A row that leads to the place where alliance coins are earned.</summary>
public sealed class UnionAssetInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    protected override void OnInit() => rootObj.Child("Button/Go").OnClick(UIAllianceShopTech.OpenDonations);
}
