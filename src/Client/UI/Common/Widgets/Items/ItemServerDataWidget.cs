using static Public.UIHelper;

namespace UI;

/// <summary>Fills picture, frame and count from a reward, out of folders that the caller chooses.</summary>
public class ItemServerDataWidget(SceneObject? root) : ItemBoxBaseWidget(root)
{
    /// <param name="iconOrDisPlayerKey">An item's icon, or else its display key.</param>
    /// <param name="commonQuelity">The frame of the bag, or else that of the advert shop.</param>
    public void SetData(TypIDVal reward, bool iconOrDisPlayerKey, bool commonQuelity, string iconForlder, string quelityFolder)
    {
        var look = RewardLook.Of(reward.typ, reward.ID);
        if (reward.typ == AssetType.Item && CH<CItem>.I(reward.ID) is { } item)
            SetIcon($"{(iconOrDisPlayerKey ? item.Icon : item.DisplayKey)}", iconForlder);
        else
            look.ShowIcon(icon);

        int frame = commonQuelity ? GetBagQuelity(look.Quality) : GetDisplayKeyByQuality(look.Quality, QualityImgSourceEnum.AdShopItemBg);
        SetImage(qualityIcon, frame, quelityFolder == "" ? folder : quelityFolder, asyncMode: false);
        SetCount(CountOf(reward.val, IsGold(reward.typ, reward.ID)), needX: false);
    }
}
