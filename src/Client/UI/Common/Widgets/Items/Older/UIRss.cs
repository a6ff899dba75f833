/*
 * Shows a resource's picture and its amount in a small window, where the amount appears both in
 * "lab_num" and in the two labels that ShowAmount fills.
 */
namespace Public;

public sealed class UIRssData : AssetIconData<RssData, UIRss>;

public sealed class UIRss(UIRssData data) : AssetIconWindow<RssData, UIRss>(data)
{
    public override string assetPath => "public/sp_icon_rss";

    /// <summary>0 hides the amount. Any other value shows the amount from the data.</summary>
    public void SetOwnText(long own) => ShowAmount(sceneObject, own == 0 ? null : $"{GetData()?.Count}");

    protected override RssData Create(int id, int count) => new(id, count);

    protected override void Fill(RssData data)
    {
        UIHelper.SetImage(GetComponent<Image>("sp_icon"), data.DisplayKey);
        GetChild("sp_black_di/lab_num").Alive?.Active = ShowsAmount;
        UIHelper.SetText(sceneObject, "sp_black_di/lab_num", $"{data.Count}");
        // These labels depend only on the count being other than 0, while "lab_num" follows the
        // request's IsShowNum.
        SetOwnText(data.Count);
    }
}
