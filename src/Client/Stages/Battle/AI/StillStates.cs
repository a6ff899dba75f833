using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using static Dizi.Game.State.StateConfig;

namespace Dizi.Game.State.StateImpl;

public sealed class StandState() : ActorState(STATE_STAND)
{
    protected override void Enter() => Anim.AnimState = ANIM_STAND;
}

public sealed class DizzyState() : ActorState(STATE_DIZZY)
{
    protected override void Enter() => Anim.AnimState = ANIM_STAND;
}

public sealed class FrozenState() : ActorState(STATE_FROZEN)
{
    public override void OnExit() => Anim.FreezeFrame = false;

    protected override void Enter() => Anim.FreezeFrame = true;
}

public sealed class WinState() : ActorState(STATE_WIN)
{
    protected override void Enter()
    {
        Move.Stop();
        Move.Enable(false);
        Anim.AnimState = ANIM_SWING;
    }
}
