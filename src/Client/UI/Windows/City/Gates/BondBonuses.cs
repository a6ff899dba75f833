namespace UI;

/// <summary>The one or two bonuses of a bond. They are gold once the bond is sealed.</summary>
sealed class BondBonuses(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Colour of names and bonuses on a dark background, before the bond is sealed.</summary>
    public static readonly Color RestingColor = Color.Parse("B6B6B6");

    static readonly Color activeColor = Color.Parse("FED615");

    [PopupField("AttrText1")] Text first;
    [PopupField("AttrText2")] Text second;
    [PopupField("AttrEffect1")] SceneObject firstSparks;
    [PopupField("AttrEffect2")] SceneObject secondSparks;

    bool hasTwo;

    public void Show(CHerobondage bond, bool isActive)
    {
        hasTwo = bond.Buff2.Count == 2;
        rootObj.Child("AttrBg1").Active = !hasTwo;
        rootObj.Child("AttrBg2").Active = hasTwo;
        firstSparks.Active = false;
        secondSparks.Active = false;
        first.Value = PlayerBuffHelper.GetPropDes(bond.Buff1[0], bond.Buff1[1]);
        second.Value = hasTwo ? PlayerBuffHelper.GetPropDes(bond.Buff2[0], bond.Buff2[1]) : "";
        Resize(1);
        Tint(isActive ? 1 : 0);
    }

    public void Spark()
    {
        firstSparks.Active = true;
        secondSparks.Active = hasTwo;
    }

    public void Resize(float size)
    {
        first.Transform.LocalScale = new(size);
        second.Transform.LocalScale = new(size);
    }

    /// <param name="part">From 0 (not sealed) to 1 (sealed).</param>
    public void Tint(float part)
    {
        var color = Color.Lerp(RestingColor, activeColor, part);
        first.Color = color;
        second.Color = color;
    }
}
