using Dizi.UI;

namespace UI;

/// <summary>An item cell on a flying card, surrounded by rays in the colour of its quality.</summary>
public sealed class AnimItemNewWidget(SceneObject root) : BagItemNewWidget(root)
{
    const string Flight = "icon_chuka_card";

    static readonly (string Node, int Quality)[] effects =
    [
        ("ui_card_green", 1), ("ui_card_blue", 2), ("ui_card_purple", 3), ("ui_card_orange", 4),
        ("ui_card_purple_follow", 3), ("ui_card_orange_follow", 4),
    ];

    [PopupField("")] Animation anim;
    [PopupField("Card_di")] Image cardSide1;
    [PopupField("Card_add")] Image cardSide2;

    public void PlayAnim() => anim.Play(Flight);

    /// <summary>Moves the card to the end of its flight, without triggering the animation's events.</summary>
    public void PlayerAnimEnd()
    {
        anim.Stop();
        var flight = anim.Find(Flight)!;
        flight.Time = flight.Length;
        anim.ApplyPose();
        anim.Stop();
    }

    public bool IsFaceUp
    {
        get => !cardSide2.SceneObject.Active;
        set => cardSide2.SceneObject.Active = !value;
    }

    /// <summary>Sets the colour of the card's front and back.</summary>
    public void SetCardSideData(int sideDisplayKey)
    {
        UIHelper.SetImage(cardSide1, sideDisplayKey, "Shop", asyncMode: false);
        UIHelper.SetImage(cardSide2, sideDisplayKey, "Shop", asyncMode: false);
    }

    /// <inheritdoc cref="SetCardSideData"/>
    public void SetSoldierCardRarityBg(int rarity)
    {
        UICmpTools.SetSoldierRankImg(cardSide1, rarity);
        UICmpTools.SetSoldierRankImg(cardSide2, rarity);
    }

    /// <param name="quality">1 to 4; no effect is shown for any other value.</param>
    public void SetEffVisible(int quality)
    {
        foreach (var effect in effects) rootObj.Child(effect.Node).Active = effect.Quality == quality;
    }
}
