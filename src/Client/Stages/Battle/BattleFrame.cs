using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// Updates the battle every frame. Units are updated in an order that doesn't depend on earlier fights, since the same seed and the same
/// armies must result in the same fight. Units and bullets move every frame, but the units' AI only takes thirty turns per second. With
/// more turns, units would attack more often, and fights would end sooner.
/// </summary>
static class BattleFrame
{
    const double TurnSeconds = 1 / 30.0;

    static readonly object key = new();

    /// <summary>
    /// The units in the order in which they started to fight. A unit that has left since the last turn is replaced by null.
    /// </summary>
    static readonly List<SpriteStateComp?> fighters = [];

    static double nextTurn;

    /// <summary>Game time in seconds since the last turn.</summary>
    public static float SinceLastTurn { get; private set; }

    /// <summary>Starts the updates, unless they are already running.</summary>
    public static void EnsureRunning()
    {
        FrameUpdateMgr.RegisterRenderingUpdate(key, Begin);
        FrameUpdateMgr.RegisterLateUpdate(key, End);
    }

    public static void Join(SpriteStateComp fighter)
    {
        Leave(fighter);
        if (fighters.Count == 0)
        {
            nextTurn = Clock.ExactTime;
            SinceLastTurn = 0;
        }

        fighters.Add(fighter);
        EnsureRunning();
    }

    public static void Leave(SpriteStateComp fighter)
    {
        int place = fighters.IndexOf(fighter);
        if (place >= 0) fighters[place] = null;
    }

    static void Begin(float seconds)
    {
        SpriteManager.I.UpdateMapBoxes();
        SpriteEffectMgr.I.Update();
    }

    static void End(float seconds)
    {
        SinceLastTurn += seconds;

        // Take each turn in the frame that is closest to its time. At most one missed turn is made up for.
        if (seconds <= 0 || !Clock.HasReached(nextTurn - seconds / 2)) return;

        nextTurn = Math.Max(nextTurn, Clock.ExactTime - TurnSeconds) + TurnSeconds;
        for (int i = 0; i < fighters.Count; i++) TakeTurn(fighters[i]);
        fighters.RemoveAll(fighter => fighter == null);
        BuffManager.I.Update(SinceLastTurn);
        SinceLastTurn = 0;
    }

    static void TakeTurn(SpriteStateComp? fighter)
    {
        try
        {
            fighter?.UpdateSm();
        }
        catch (Exception failure)
        {
            // If one unit fails, those after it must still get their turn.
            D.Error(failure);
        }
    }
}
