using Cfg;

namespace UI;

/// <summary>One reward of a draw: the card that flies out of the chest, and under it the sheet that says what it is.</summary>
public sealed class ShopCardTotalWidget(SceneObject root) : UIWidgetBase(root)
{
    readonly AnimItemNewWidget iconWidget = new(root.Child("Icon"));
    readonly ShopCardWidget infoWidget = new(root.Child("Info"));

    TypIDVal reward = new();

    public void Fly(TypIDVal next)
    {
        reward = next;
        rootObj.Active = true;
        infoWidget.SetRootVisible(false);
        iconWidget.SetData(reward, needTips: false, needCount: reward.typ != "formasoldier");
        if (reward is { typ: AssetType.Vm, ID: not ConfigID.VM_Gold }) iconWidget.SetCount($"{reward.val}");
        iconWidget.SetEffVisible(0);
        iconWidget.PlayAnim();
        GameAudio.PlayAudioInQ5R8(reward.typ switch
        {
            AssetType.Item => AudioConst.BGSOUND_UI_ITEM,
            AssetType.Vm or AssetType.Rss => AudioConst.BGSOUND_UI_COIN,
            _ => AudioConst.BGSOUND_UI_HERO,
        });
    }

    /// <summary>The rays of the reward's quality. A currency has none.</summary>
    public void SetCardEff() => iconWidget.SetEffVisible(reward.typ == AssetType.Vm ? 0 : RewardLook.Of(reward.typ, reward.ID).Quality);

    /// <param name="isAnim">The bar runs up from what the player had before.</param>
    public void SetCardData(bool isAnim)
    {
        infoWidget.SetRootVisible(true);
        infoWidget.SetData(reward, isAnim);
    }

    /// <summary>Skips the rest of the flight.</summary>
    public void Settle()
    {
        iconWidget.PlayerAnimEnd();
        SetCardEff();
        SetCardData(isAnim: false);
    }

    public override void Clear()
    {
        infoWidget.Clear();
        rootObj.Active = false;
    }
}

/// <summary>An item cell that flies, in the rays of its quality.</summary>
public sealed class AnimItemNewWidget(SceneObject root) : BagItemNewWidget(root)
{
    const string Flight = "icon_chuka_card";

    static readonly string[] Rays = ["ui_card_green", "ui_card_blue", "ui_card_purple", "ui_card_orange"];

    [PopupField("")] Animation anim;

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

    /// <param name="quality">1 to 4; any other shows none.</param>
    public void SetEffVisible(int quality)
    {
        foreach (var (index, name) in Rays.Index()) rootObj.Child(name).Active = quality == index + 1;
    }
}
