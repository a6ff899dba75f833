namespace Logic;

public enum ShopSkinEnum { None, externalEraSkin, externalEventSkin, internalSkin = 4 }

/// <summary>How the player can get a skin, as in the column Get.</summary>
public enum eSkinGetType { Default, GiftBuy, DiamondBuy, Event, ComingSoon, LevelUnlock, CastlaUnlock, EraUnlock, Arena, MonthCard }

/// <summary>A skin of the city or the field, and whether the player has it.</summary>
public sealed class ShopSkinData(int rowId)
{
    const int EraMark = 1, EventMark = 2;

    public int id => rowId;

    public bool isHas { get; set; }

    /// <summary>Whether the bag contains an item that lends the skin when it is used.</summary>
    public bool isBorrowable { get; set; }

    /// <summary>Whether the player can use the skin now, possibly by borrowing it.</summary>
    public bool IsUsable => isHas || isBorrowable;

    /// <summary>When a lent skin expires, in server milliseconds; -1 for never.</summary>
    public long invalidTime { get; set; } = -1;

    /// <summary>Whether the skin is new and the player hasn't looked at it yet.</summary>
    public bool isNew { get; set; }

    public CR8Sence? cfg => CH<CR8Sence>.I(id);

    /// <summary>Effects that are played below a soldier in the field who has been moved.</summary>
    public IReadOnlyList<int> SoliderEffects => cfg?.SoldierEffect ?? [];

    public string GetName() => LocalizationMgr.Get(cfg?.Name) ?? "";

    public int GetMinPreview() => cfg?.MinPreview ?? 0;
    public int GetMaxPreview() => cfg?.Preview ?? 0;
    public int GetMaxCityPreview() => cfg?.CastlePreview ?? 0;

    public ShopSkinEnum GetSkinType() => cfg?.Mark switch
    {
        EraMark => ShopSkinEnum.externalEraSkin,
        EventMark => ShopSkinEnum.externalEventSkin,
        _ => ShopSkinEnum.internalSkin,
    };

    public eSkinGetType GetSkinGetType() => (eSkinGetType)(cfg?.Get ?? 0);

    /// <summary>Bonuses for having the skin.</summary>
    public List<string> GetOwnAttrs() => GetBuffDesc(cfg?.OwnBuff);

    /// <summary>Bonuses while the skin is in use.</summary>
    public List<string> GetUseAttrs() => GetBuffDesc(cfg?.UseBuff);

    /// <summary>The pack that contains the skin; null if the server doesn't offer it to the player.</summary>
    public GiftItemData? GetSkinGift() => cfg is { } row ? GiftGameData.I.GetPeriodGiftData(row.GetParam, GiftTypeEnum.Skin) : null;

    /// <summary>The reason why the skin's pack can't be bought now; null if it can, or if the skin isn't sold in a pack.</summary>
    public string? UnavailableReason
    {
        get
        {
            if (GetSkinGetType() != eSkinGetType.GiftBuy) return null;

            var gift = GetSkinGift();
            if (gift is { IsSoldOut: false }) return null;

            int stage = gift == null ? GiftGameData.StageOf(cfg!.GetParam) : 0;
            return stage > 0 ? LocalizationMgr.Format("DIZI_37", stage) : LocalizationMgr.Get("Skin_manage_tips_02");
        }
    }

    public bool IsServerSelectSkin() => ShopSkinMgr.I.GetSelectSkinData(GetSkinType())?.id == id;

    /// <summary>Text of the button for using or getting the skin, with the price if the button sells the skin's pack.</summary>
    public string GetBtnDesc()
    {
        string label = LocalizationMgr.Get(BtnKey);
        bool isInPack = !IsUsable && GetSkinGetType() == eSkinGetType.GiftBuy;
        return isInPack && GetSkinGift() is { IsSoldOut: false } gift ? $"{label} {gift.GetPrice()}" : label;
    }

    string BtnKey => GetSkinGetType() switch
    {
        _ when IsUsable => "Skin_manage_btn_01",
        eSkinGetType.GiftBuy => "Skin_manage_btn_02",
        eSkinGetType.ComingSoon => "Skin_manage_btn_04",
        eSkinGetType.LevelUnlock => "Skin_manage_btn_05",
        eSkinGetType.EraUnlock => "Age_Unlock",
        _ => "Skin_manage_btn_03",
    };

    static List<string> GetBuffDesc(List<int>? gains)
    {
        var rows = (gains ?? []).Select(CH<CR8SenceProperty>.I).OfType<CR8SenceProperty>();
        return [.. rows.Select(LineOf).Where(line => line != "")];

        static string LineOf(CR8SenceProperty gain)
        {
            bool hasText = gain.Desc is not ("" or "0");
            return hasText ? LocalizationMgr.Get(gain.Desc) : ShopSkinMgr.GetBuffPropDesc(gain.BuffPropertyId, gain.Value);
        }
    }
}
