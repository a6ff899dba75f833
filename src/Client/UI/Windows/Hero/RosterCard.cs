using Game.Utils;

namespace UI;

/// <summary>A hero as the roster of a line-up shows them: quality, portrait, level, kind of soldier and power.</summary>
sealed class RosterCard(SceneObject card)
{
    public void Show(HeroData hero)
    {
        if (hero.HeroCfg is not { } row) return;

        var quality = (HeroType)row.HeroType;
        card.Get<Text>("Level/Text").Value = $"{hero.Level}";
        card.Get<Text>("Attack/Text").Value = $"{hero.HeroAttribute?.Power ?? 0}";
        UIHelper.SetImage(card.Get<Image>("Icon"), row.Icon, "Hero");
        UIHelper.SetImage(card.Get<Image>("HighLight"), HeroUtils.GetHightLightByType(quality), "Common");
        UIHelper.SetImage(card.Get<Image>("Attack"), HeroUtils.GetAttackBgByType(quality), "Hero");
        UIHeroNewUtils.SetSoldierKind(card.Get<Image>("Attack/Image"), row.SoldiersType);
    }
}
