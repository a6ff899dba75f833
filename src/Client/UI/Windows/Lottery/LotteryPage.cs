using HeroGameData = Dizi.Game.Data.HeroGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

/// <summary>Common part of the lottery window's pages: the soldiers' grades, the price and the luck.</summary>
abstract class LotteryPage(SceneObject root)
{
    /// <summary>Grades for each level of cards, starting at <see cref="LowestLevel"/>.</summary>
    static readonly (string Key, string Color)[] cardGrades =
        [("Card_Rare", "#4ADA5B"), ("Card_Excellence", "#3F94FE"), ("Card_Perfect", "#CD53FE"), ("Card_Epic", "#E7751A")];

    protected readonly SceneObject m_Root = root;

    public bool IsShow => m_Root.IsActiveInScene;

    protected static HeroGameData Draws => HeroGameData.I;

    public void Hide()
    {
        Stop();
        m_Root.Active = false;
    }

    /// <summary>Cancels pending animations and sounds. The page may stay visible until the window has faded out.</summary>
    public virtual void Stop()
    {
    }

    /// <summary>Updates everything that depends on the player's currencies or luck.</summary>
    public abstract void OnUpdateBtn();

    /// <summary>Lowest level of the cards available at the current stage.</summary>
    protected static int LowestLevel
    {
        get
        {
            var kinds = TableSet.Current.DrawKinds(LevelGameData.I.CurrGameLevel);
            return TableSet.Current.Get<CArmy>(kinds.Card1[0]).Quality;
        }
    }

    protected static void ShowGrade(Text label, int grade)
    {
        var (key, color) = cardGrades[Math.Clamp(grade, 0, cardGrades.Length - 1)];
        label.Value = LocalizationMgr.Get(key);
        label.Color = Color.Parse(color);
    }

    protected static void ShowPrice(Text label, long price, long owned)
    {
        label.Value = $"{price}";
        ShortageColor.Show(label, owned < price);
    }

    protected void ShowLuck()
    {
        double full = TableSet.Current.FullLuck;
        bool lucky = Draws.IsLuckyTime();
        m_Root.Get<Slider>("progressbar/DrawSlider").Value = lucky ? 1 : (float)(Draws.LuckyValue / full);
        m_Root.Get<Text>("progressbar/DrawSlider/Curr").Value = lucky
            ? LocalizationMgr.Get("Officer_Equip_Luckytime")
            : $"{Draws.LuckyValue} / {full}";
    }
}
