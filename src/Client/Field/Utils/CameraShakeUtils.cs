namespace Game.Utils;

/// <summary>Shakes the rig that carries the battle camera.</summary>
public static class CameraShakeUtils
{
    static Transform? rig;
    static Vector3 restPosition;
    static bool canShake = true;

    public static void Init() => canShake = true;

    /// <summary>Shakes the camera. Once a delayed shake has begun, others are ignored until a shake ends.</summary>
    /// <param name="delay">In seconds.</param>
    public static void ShakeCamera(float delay = 0)
    {
        if (rig == null)
        {
            rig = Scenes.FindTagged("DiziCamera")?.Parent.Alive?.Transform;
            if (rig == null) return;

            restPosition = rig.LocalPosition;
            canShake = true;
        }

        if (delay > 0)
            NTimer.CountDown(delay, () => Shake(blocksOthers: true));
        else
            Shake(blocksOthers: false);
    }

    public static void ResetCamPos()
    {
        canShake = true;
        rig.Alive?.LocalPosition = restPosition;
    }

    static void Shake(bool blocksOthers)
    {
        if (!canShake || rig == null) return;

        canShake = !blocksOthers;
        Tween.Shake(rig).OnEnd(ResetCamPos);
    }
}
