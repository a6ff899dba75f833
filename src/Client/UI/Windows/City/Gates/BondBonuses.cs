namespace UI;

/// <summary>The one or two bonuses of a bond. They are gold once the bond is sealed.</summary>
sealed class BondBonuses(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Colour of names and bonuses on a dark background, before the bond is sealed.</summary>
    public static readonly Color InactiveColor = Color.Parse("B6B6B6");

    static readonly Color activeColor = Color.Parse("FED615");

    [PopupField("AttrText1")] Text first;
    [PopupField("AttrText2")] Text second;
    [PopupField("AttrEffect1")] SceneObject firstSparks;
    [PopupField("AttrEffect2")] SceneObject secondSparks;

    bool hasSecondBonus;

    public void Show(CHerobondage bond, bool isActive)
    {
        hasSecondBonus = bond.Buff2.Count == 2;
        rootObj.Child("AttrBg1").Active = !hasSecondBonus;
        rootObj.Child("AttrBg2").Active = hasSecondBonus;
        firstSparks.Active = false;
        secondSparks.Active = false;
        first.Value = PlayerBuffHelper.GetPropDes(bond.Buff1[0], bond.Buff1[1]);
        second.Value = hasSecondBonus ? PlayerBuffHelper.GetPropDes(bond.Buff2[0], bond.Buff2[1]) : "";
        Resize(1);
        Tint(isActive ? 1 : 0);
    }

    public void PlaySparks()
    {
        firstSparks.Active = true;
        secondSparks.Active = hasSecondBonus;
    }

    public void Resize(float size)
    {
        first.Transform.LocalScale = new(size);
        second.Transform.LocalScale = new(size);
    }

    /// <param name="part">From 0 (not sealed) to 1 (sealed).</param>
    public void Tint(float part)
    {
        var color = Color.Lerp(InactiveColor, activeColor, part);
        first.Color = color;
        second.Color = color;
    }
}
