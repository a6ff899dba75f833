using Dizi.Game.Data;

namespace Dizi.UI;

abstract class LotteryPage(SceneObject root)
{
    protected readonly SceneObject m_Root = root;

    public bool IsShow => m_Root.Active;

    protected static HeroGameData Draws => GameData.HeroData;

    public virtual void Hide() => m_Root.Active = false;

    /// <summary>The player's purse has changed.</summary>
    public abstract void OnUpdateBtn();

    protected static void ShowPrice(Text label, long price, long held)
    {
        label.Value = $"{price}";
        LackColor.Show(label, held < price);
    }

    protected void ShowLuck()
    {
        double full = TableSet.Current.FullLuck;
        bool lucky = Draws.IsLuckyTime();
        m_Root.Get<Slider>("progressbar/DrawSlider").Value = lucky ? 1 : (float)(Draws.LuckyValue / full);
        m_Root.Get<Text>("progressbar/DrawSlider/Curr").Value = lucky ? LocalizationMgr.Get("Officer_Equip_Luckytime") : $"{Draws.LuckyValue} / {full}";
    }
}
