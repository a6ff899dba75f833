/// <summary>Turns an actor's "base" the way it moves and its "gun" the way it fires, through their animators.</summary>
public sealed class ActorMotion : Component
{
    Animator? m_BaseAnimator, m_GunAnimator;
    Vector2 m_MoveDirection = Vector2.UnitY, m_FireDirection = Vector2.UnitY;

    public void SetMoveDirection(float x, float z)
    {
        if (m_BaseAnimator == null) return;

        m_BaseAnimator.SetFloat("move_dir_x", x);
        m_BaseAnimator.SetFloat("move_dir_z", z);
        m_MoveDirection = new(x, z);
    }

    public void SetFireDirection(float x, float z)
    {
        if (m_GunAnimator == null) return;

        m_GunAnimator.SetFloat("fire_dir_x", x);
        m_GunAnimator.SetFloat("fire_dir_z", z);
        m_FireDirection = new(x, z);
    }

    protected override void OnCreate()
    {
        m_BaseAnimator = Skeln.Common.FindComponentInObjChild<Animator>(SceneObject, "base");
        m_GunAnimator = Skeln.Common.FindComponentInObjChild<Animator>(SceneObject, "gun");
    }

    protected override void OnEnable()
    {
        SetMoveDirection(m_MoveDirection.X, m_MoveDirection.Y);
        SetFireDirection(m_FireDirection.X, m_FireDirection.Y);
    }
}
