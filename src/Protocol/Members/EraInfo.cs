using Cfg.G;
using Cfg.H;

namespace cspb;

// In addition to the server's data, this tracks which free rewards can still be claimed and which packs can still be bought.
public partial class EraInfo
{
    readonly HashSet<int> erasWithReward = [];
    readonly List<GiftCanBuy> giftCanBuy = [];

    public sealed record GiftCanBuy(int EraID, List<GiftBG> GiftBGInfo);

    /// <param name="OriPriceID">Id of the price that is shown crossed out; "0" for none.</param>
    /// <param name="Title">A text key.</param>
    public sealed record GiftBG(int ID, string OriPriceID, string BG, string Title);

    public int TotalGiftRedCount() => erasWithReward.Count;

    /// <summary>1 if the era's free reward can be claimed, otherwise -1.</summary>
    public int EraGiftRedCount(int eraID) => erasWithReward.Contains(eraID) ? 1 : -1;

    /// <summary>Returns the list itself, not a copy.</summary>
    public List<GiftCanBuy> GetEraGiftCanBuy() => giftCanBuy;

    public EraItem? GetEraItem(int index) => list.ElementAtOrDefault(index);

    /// <summary>Uses the other object's lists from now on. Call <see cref="FreshGiftRed"/> afterwards.</summary>
    public void UpdateValue(EraInfo other)
    {
        curID = other.curID;
        list = other.list;
        chapterQuests = other.chapterQuests;
    }

    public void FreshGiftRed()
    {
        erasWithReward.Clear();
        giftCanBuy.Clear();
        foreach (var era in list)
        {
            if (era.ID <= 0 || CH<CChapterReward>.I(era.ID) is not { } row) continue;
            if (!era.claimed.Contains(row.Id)) erasWithReward.Add(era.ID);

            var packs = PacksOf(row).Where(pack => !era.claimed.Contains(pack.ID)).ToList();
            if (packs.Count > 0) giftCanBuy.Add(new GiftCanBuy(era.ID, packs));
        }
    }

    public void UpdateGiftRed(int eraID) => erasWithReward.Remove(eraID);

    public void UpdateGiftCanBuy(int eraID, int giftID)
    {
        if (giftCanBuy.Find(offer => offer.EraID == eraID) is not { } offer) return;

        if (offer.GiftBGInfo.Find(pack => pack.ID == giftID) is { } bought) offer.GiftBGInfo.Remove(bought);
        if (offer.GiftBGInfo.Count == 0) giftCanBuy.Remove(offer);
    }

    /// <summary>The first name belongs to the free reward. Packs without an entry in every list are left out.</summary>
    static IEnumerable<GiftBG> PacksOf(CChapterReward row)
    {
        int complete = Math.Min(row.GiftName.Count - 1, Math.Min(row.BG.Count, row.OriginalPrice.Count));
        return row.GiftId.Take(complete)
            .Select((id, i) => new GiftBG(id, row.OriginalPrice[i], row.BG[i], row.GiftName[i + 1]));
    }
}
