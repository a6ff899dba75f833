namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] LevelEnterKey enterKey;

    /// <summary>Starts the fight if it hasn't begun, unless there is something more useful to do first.</summary>
    protected internal override void OnEnter()
    {
        if (ShowsFight || !enterKey.TryPrepare()) base.OnEnter();
    }
}

/// <summary>
/// Makes sure that pressing Enter again and again, which leads from window to window, doesn't start one fight after another without merging
/// or spending gold. Since merging is free, Enter does that first, unless the player has touched a soldier.
/// </summary>
public sealed class LevelEnterKey(SceneObject root) : LevelPart(root)
{
    /// <summary>Whether the player has clicked anything since the board was opened.</summary>
    bool isTouched;

    bool hasTouchedSoldier;

    /// <summary>Whether Enter has merged all soldiers, or offered to, and none have been drawn since.</summary>
    bool hasMerged;

    /// <summary>Does something more useful than starting the fight. Returns false if there is nothing.</summary>
    public bool TryPrepare()
    {
        if (!hasTouchedSoldier && !hasMerged && Window.TryMerge())
        {
            hasMerged = true;
            return true;
        }

        if (isTouched || !MenuOepnUtils.IsPassFirstGameLevel || !DrawAdvice.HasGoldToSpare) return false;

        Window.DrawCard.SetAdvice("Guide_level_draw_again");
        return true;
    }

    public override void OnPreparing()
    {
        isTouched = false;
        hasTouchedSoldier = false;
        hasMerged = false;
    }

    public override void OnUpdate(float deltaTime)
    {
        isTouched |= Input.PointerDown;
        hasTouchedSoldier |= InputMgr.I.SynthesisCtrl.IsActorDraging;
    }

    [PopupEvent(TEventType.RandomSoliderAck)]
    void OnSoldierDrawn() => hasMerged = false;
}
