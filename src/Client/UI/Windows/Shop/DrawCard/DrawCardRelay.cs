namespace UI;

/// <summary>Handles events from the animations of the chest, cards and bar. Most are forwarded to <see cref="UIDrawCard"/>.</summary>
public abstract class DrawCardRelay : Component
{
    UIDrawCard? Window => PopupManager.I.FindPopupFromPool<UIDrawCard>() is { } window && ShouldForward(window) ? window : null;

    public void BaoXiangAnim() => Window?.StartAnimEnd();
    public void BaoXiangAnim1() => Window?.StartAnimEnd();
    public void CardFlyBengin() => Window?.CardFlyBengin();
    public void CardFlyEnd1() => Window?.CardFlyEnd1();
    public void CardFlyEnd2() => Window?.CardFlyEnd2();
    public void CardFlyEnd3() => Window?.CardFlyEnd3();

    /// <summary>Called late in the flight of an <see cref="IconWidget"/>.</summary>
    public void CardFlyEnd4() => Window?.CardFlyEnd3();

    /// <summary>Called near the end of an <see cref="IconWidget"/>'s flight. Has no effect.</summary>
    public void CardFlyEnd() { }

    public void PlaySound(int id) => GameAudio.PlayAudioInQ5R8(id);
    public void BarAnimEnd() => GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_BAR_UPGRADE1);

    protected abstract bool ShouldForward(UIDrawCard window);
}

/// <summary>Forwards events while the window is showing a draw.</summary>
public sealed class DrawCardAnim : DrawCardRelay
{
    protected override bool ShouldForward(UIDrawCard window) => window.IsShow;
}

/// <summary>Forwards events until the list of all rewards replaces the cards.</summary>
public sealed class DrawCardAnimNew : DrawCardRelay
{
    protected override bool ShouldForward(UIDrawCard window) => !window.HideDrawCardAnim();
}
