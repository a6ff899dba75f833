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
