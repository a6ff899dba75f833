namespace UI;

/// <summary>A skill on a hero's card: a picture that explains itself when it is tapped.</summary>
public sealed class UIHero_Upgrade_SkillItem(SceneObject slot)
{
    const float LockedAlpha = .5f;
    const int ShownLevel = 1;

    /// <summary>Lifts the bubble from the middle of the slot to its upper rim.</summary>
    static readonly Vector3 tipsOffset = new(0, 70, 0);

    /// <param name="reached">The level that the hero has brought it to; 0 for none.</param>
    internal void RefreshItem(HeroSkill skill, int reached, bool isUnlock, CR8Hero hero)
    {
        var icon = slot.Get<Image>("Item/Icon");
        UIHelper.SetImage(icon, skill.Look(ShownLevel)?.Icon ?? "", "HeroSkill");
        icon.Color = Color.White with { A = isUnlock ? 1 : LockedAlpha };
        ShowCorner(skill);
        slot.Child("Lock").Active = !isUnlock;
        slot.OnClick(() => UIBubbleTipsMgr.I.ShowHeroSkillTips(
            skill.IsActive, skill.BaseId + reached, hero.Id, slot.Transform.Position, tipsOffset));
    }

    void ShowCorner(HeroSkill skill)
    {
        int sign = skill.IsActive ? 0 : CH<CR8HeroPassiveSkill>.I(skill.BaseId + ShownLevel)?.IconSmall ?? 0;
        var corner = slot.Get<Image>("Item/Corner");
        corner.SceneObject.Active = sign > 0;
        if (sign > 0) UIHelper.SetImage(corner, sign, "HeroSkill");
    }
}
