using Dizi.UI;

namespace UI;

/// <summary>An item cell on a card that flies, in the rays of its quality.</summary>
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

    /// <summary>Puts the card where its flight ends, without the events on the way.</summary>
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

    /// <summary>Colours both sides of the card.</summary>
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

    /// <param name="quality">1 to 4; any other shows none.</param>
    public void SetEffVisible(int quality)
    {
        foreach (var effect in effects) rootObj.Child(effect.Node).Active = effect.Quality == quality;
    }
}
