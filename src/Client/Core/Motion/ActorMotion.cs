/// <summary>Turns an actor's "base" in its direction of movement and its "gun" in its direction of fire, using their animators.</summary>
public sealed class ActorMotion : Component
{
    Animator? baseAnimator, gunAnimator;
    /// <summary>
    /// The directions last sent to the animators, with z stored in Y. Until a setter gets through,
    /// both are (0, 1), so OnEnable sends x = 0 and z = 1.
    /// </summary>
    Vector2 moveDirection = Vector2.UnitY, fireDirection = Vector2.UnitY;

    public void SetMoveDirection(float x, float z)
    {
        // Without an animator the direction is dropped, not remembered, so OnEnable won't send it
        // later either.
        if (baseAnimator == null) return;

        baseAnimator.SetFloat("move_dir_x", x);
        baseAnimator.SetFloat("move_dir_z", z);
        moveDirection = new(x, z);
    }

    public void SetFireDirection(float x, float z)
    {
        if (gunAnimator == null) return;

        gunAnimator.SetFloat("fire_dir_x", x);
        gunAnimator.SetFloat("fire_dir_z", z);
        fireDirection = new(x, z);
    }

    protected override void OnCreate()
    {
        baseAnimator = Skeln.Common.FindComponentInObjChild<Animator>(SceneObject, "base");
        gunAnimator = Skeln.Common.FindComponentInObjChild<Animator>(SceneObject, "gun");
    }

    protected override void OnEnable()
    {
        // Sends the remembered directions again through the setters, which store the same values
        // back.
        SetMoveDirection(moveDirection.X, moveDirection.Y);
        SetFireDirection(fireDirection.X, fireDirection.Y);
    }
}
