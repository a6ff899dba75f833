using Cfg;

namespace LocalServer;

/// <summary>Offers apart from the stages: now and then a visit to the merge field, and guests during the visit.</summary>
sealed class FieldOfferFeature(TableSet tables, AssetFeature assets, FieldFeature field, FieldGuestFeature guests)
{
    /// <summary>Row of the visit in the table of offers.</summary>
    public const int VisitOffer = 105001;

    const int OffersPerDay = 3;

    /// <summary>Trigger in the rows of offers that have a price. All offers in the table are free.</summary>
    const int Paid = 1;

    /// <summary>Also repeats the offer of a visit if it is still open.</summary>
    public void List(Player player, AdEventReq request)
    {
        var today = player.FieldToday;
        int left = today.IsVisited ? 0 : 1;
        var offers = tables.All<CEvents>().Select(offer => new AdEvent { cfgId = offer.Id, limitCnt = left });
        player.Send(new AdEventAck { events = [.. offers] });
        if (today.IsOffered) player.Send(new AdEventNtf { CfgId = VisitOffer });
    }

    public void OnWon(Player player, StageWon _) => OfferVisit(player);

    public void OnLost(Player player, FightLost _) => OfferVisit(player);

    void OfferVisit(Player player)
    {
        var today = player.FieldToday;
        if (!player.IsOpen("Field_visit") || today.IsVisited || today.Offers >= OffersPerDay) return;

        today.Offers++;
        OfferNow(player, VisitOffer);
    }

    /// <summary>Makes an offer immediately, regardless of the daily limits.</summary>
    public void OfferNow(Player player, int offer)
    {
        if (offer != VisitOffer)
        {
            guests.Offer(player, offer);
            return;
        }

        player.FieldToday.IsOffered = true;
        player.Field.PaidOffer = 0;
        player.Send(new AdEventNtf { CfgId = offer });
    }

    /// <summary>An offer with a price would have to be paid for here before it is accepted, and only once.</summary>
    public AdEventCostAck Pay(Player player, AdEventCostReq request)
    {
        var err = TryPay(player, request.cfgId);
        return new() { err = err, cfgId = request.cfgId };
    }

    ErrCode TryPay(Player player, int offer)
    {
        bool isOffered = offer == VisitOffer ? player.FieldToday.IsOffered : player.Field.Guest == offer;
        if (!isOffered || PriceOf(offer) is not { } price) return ErrCodeConditionFailed;
        if (player.Field.PaidOffer == offer) return ErrCodeSuccess;
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        player.Field.PaidOffer = offer;
        return ErrCodeSuccess;
    }

    /// <summary>The player accepts or declines an offer. Declining is never refused, because the offer may have ended by itself.</summary>
    public AdEventEndAck Answer(Player player, AdEventEndReq request)
    {
        bool mustPay = request.succ && PriceOf(request.cfgId) != null && player.Field.PaidOffer != request.cfgId;
        if (mustPay) return new() { err = ErrCodeConditionFailed, cfgID = request.cfgId };
        if (request.cfgId != VisitOffer) return guests.Answer(player, request);

        // If the client accepts again, it missed the answer that started the visit.
        var today = player.FieldToday;
        if (request.succ && !today.IsOffered)
            return new() { err = field.IsVisiting(player) ? ErrCodeSuccess : ErrCodeConditionFailed, cfgID = request.cfgId };

        today.IsOffered = false;
        if (request.succ) field.Begin(player);
        return new() { cfgID = request.cfgId };
    }

    /// <summary>Returns the price of an offer; null if it is free or doesn't exist.</summary>
    Amount? PriceOf(int offer)
    {
        if (tables.Find<CEvents>(offer) is not { Trigger: Paid } row) return null;

        return new Amount(AssetType.Vm, row.TriggerParam1, row.TriggerParam2);
    }
}
