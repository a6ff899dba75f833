namespace UI;

/// <summary>A row that leads to where alliance coins are earned.</summary>
public sealed class UnionAssetInfoWidget(SceneObject root) : UIWidgetBase(root)
{
    public static void GoToDonations()
    {
        PopupManager.I.ClosePopup<UIComplementPop>();

        // The window may be open on its other page.
        PopupManager.I.ClosePopup<UIAllianceShopTech>();
        PopupManager.I.ShowLayer<UIAllianceShopTech>(new UIAllianceShopTechData { type = UnionShopTechType.Tech });
    }

    protected override void OnInit() => rootObj.Child("Button/Go").OnClick(GoToDonations);
}
