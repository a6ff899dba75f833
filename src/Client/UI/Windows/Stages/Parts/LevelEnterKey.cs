namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] LevelEnterKey enterKey;

    /// <summary>Starts the fight, if the player seems to be ready.</summary>
    protected internal override void OnEnter()
    {
        if (ShowsFight || !enterKey.TryDoBetter()) base.OnEnter();
    }
}

/// <summary>
/// Enter leads from window to window, and would begin one fight after another with nobody merged and all the gold unspent. Merging costs
/// nothing, so it does that first; whoever has moved somebody by hand knows what he does.
/// </summary>
public sealed class LevelEnterKey(SceneObject root) : LevelPart(root)
{
    /// <summary>The player has clicked anywhere since the board was opened.</summary>
    bool isTouched;

    /// <summary>The player has moved somebody by hand.</summary>
    bool hasLifted;

    /// <summary>The key has let all merge, and nobody has been drawn since.</summary>
    bool hasMerged;

    /// <summary>Does what is better than to fight now. False if there is nothing.</summary>
    public bool TryDoBetter()
    {
        if (!hasLifted && !hasMerged && Window.TryMerge())
        {
            hasMerged = true;
            return true;
        }

        if (isTouched || !MenuOepnUtils.IsPassFirstGameLevel || !DrawAdvice.HasGoldToSpare) return false;

        Window.DrawCard.Advise("Guide_level_draw_again");
        return true;
    }

    public override void OnPreparing()
    {
        isTouched = false;
        hasLifted = false;
        hasMerged = false;
    }

    public override void OnUpdate(float deltaTime)
    {
        isTouched |= Input.PointerDown;
        hasLifted |= InputMgr.I.SynthesisCtrl.IsActorDraging;
    }

    [PopupEvent(TEventType.RandomSoliderAck)]
    void OnDrawn() => hasMerged = false;
}
