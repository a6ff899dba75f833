using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi;

/// <summary>
/// The battle's share of each frame. It keeps an order of its own, which doesn't depend on earlier fights: the same seed and the same
/// armies must give the same fight. Units walk and bullets fly in every frame, but turns are taken thirty times a second: with more of them
/// everybody would strike more often, and a fight end sooner.
/// </summary>
static class BattleFrame
{
    const double TurnSeconds = 1 / 30.0;

    static readonly object key = new();

    /// <summary>The units in the order in which they began to fight, with a gap for each that has left in this frame.</summary>
    static readonly List<SpriteStateComp?> fighters = [];

    static double nextTurn;

    /// <summary>The game time from one turn to the next, up to the running one.</summary>
    public static float SinceLastTurn { get; private set; }

    /// <summary>Called by whatever needs the frames; it does no harm when they come already.</summary>
    public static void Wake()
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
        Wake();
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

        // A turn is taken in the frame that is nearest to its time. One that was missed isn't made up for.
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
            // One unit's failure must not stop all those behind it.
            D.Error(failure);
        }
    }
}
