using static Public.UIHelper;

namespace UI;

/// <summary>An item cell on a background of its own, "BG".</summary>
public class ItemBoxBaseWidget(SceneObject? root) : ItemNewWidget(root)
{
    [PopupField("BG", mandatory: false)] protected Image? bg;

    public void SetFolder(string folder) => itemFolder = folder;

    public void SetBg(int bgIcon, bool isShow = true, string folder = "")
    {
        bg.Alive?.Enabled = isShow;
        if (isShow) SetImage(bg, bgIcon, folder == "" ? itemFolder : folder, asyncMode: false);
    }

    public void SetData(int iconDisplayerKey) => SetIcon($"{iconDisplayerKey}");

    public void SetData(int iconDisplayerKey, string count, bool needX)
    {
        SetData(iconDisplayerKey);
        SetCount(count, needX);
    }

    public void SetData(string iconDisplayerKey, string folder, bool nativiSize) => SetIcon(iconDisplayerKey, folder, nativiSize);

    public void SetData(int quality, int iconDiaplayKey, string count, QualityImgSourceEnum qualityType) =>
        SetData(quality, $"{iconDiaplayKey}", count, qualityType);

    public void SetData(int quality, string iconDiaplayKey, string count, QualityImgSourceEnum qualityType) =>
        SetData($"{GetDisplayKeyByQuality(quality, qualityType)}", iconDiaplayKey, count);

    public void SetImgScale(float scaleX, float scaleY) => icon.Alive?.Transform.LocalScale = new(scaleX, scaleY, 1);
}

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
