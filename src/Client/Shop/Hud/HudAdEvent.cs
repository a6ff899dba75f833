namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top/Grid/AdShopEventObj/AdShopEvent")] public HudAdEvent AdEvent;
}

/// <summary>The offer of an advert event, which waits until the tab with the stages is visible.</summary>
public sealed class HudAdEvent(SceneObject root) : HudPart(root)
{
    [PopupField("")] MainAdEventWidget offer;

    public override void OnSecond()
    {
        bool isInSight = Tab == TRAIN && Hud.Content.IsShown && !PopupManager.I.AnyPopup;
        if (AdEventGameMgr.I.PendingOffer == 0 || !isInSight) return;

        offer.SetData(AdEventGameMgr.I.PendingOffer);
        AdEventGameMgr.I.PendingOffer = 0;
    }

    /// <summary>Called when an offer has been made or withdrawn.</summary>
    [PopupEvent(TEventType.FieldOfferChanged)]
    void OnOfferChanged()
    {
        offer.HideOffer();
        OnSecond();
    }
}
