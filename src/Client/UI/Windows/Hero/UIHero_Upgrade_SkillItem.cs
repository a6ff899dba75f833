namespace UI;

/// <summary>A skill on a hero's card. A click explains it.</summary>
public sealed class UIHero_Upgrade_SkillItem(SceneObject slot)
{
    const float LockedAlpha = .5f;
    const int ShownLevel = 1;

    /// <summary>Moves the tooltip from the centre of the slot to its top edge.</summary>
    static readonly Vector3 tipsOffset = new(0, 70, 0);

    /// <param name="reached">Current level of the skill; 0 for none.</param>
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
