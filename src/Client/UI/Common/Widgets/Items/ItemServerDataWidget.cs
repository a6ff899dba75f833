using static Public.UIHelper;

namespace UI;

/// <summary>Shows the picture, frame and count of a reward.</summary>
public class ItemServerDataWidget(SceneObject? root) : ItemBoxBaseWidget(root)
{
    /// <param name="iconOrDisPlayerKey">Whether to use an item's icon instead of its display key.</param>
    /// <param name="commonQuelity">Whether to use the frame of the bag instead of that of the advert shop.</param>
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
