namespace Game.Level;

/// <summary>The battle camera while it looks at the field, in a window of any shape.</summary>
public sealed class FieldCamera
{
    /// <summary>Even a boss on the far end of the road must be seen from head to foot.</summary>
    const float MonsterHeight = 2.6f;

    /// <summary>What a wide screen keeps free: the curtain with the levels, and the menu with its large button.</summary>
    static readonly Vector4 rims = new(0, 170, 0, 246);

    // What must be seen, from the field's middle: its right corners, which the left ones mirror.
    static readonly Vector3 nearCorner = new(4.7f, 0, -6.85f);
    static readonly Vector3 farCorner = new(4.9f, 0, 5.2f);

    /// <summary>The camera's own place, while it looks at the field.</summary>
    (Vector3 Position, Vector3 Euler, float FieldOfView)? usualView;

    public void Take()
    {
        if (GameInstance.MainCamera.Alive is not { } camera || MapManager.I.MapInfo_.Alive is not { } field)
            return;

        // The board's controller may still lead the camera, and would turn it back when the window gets another shape.
        Dizi.FightingCamController.I.Dispose();
        usualView = (camera.Transform.LocalPosition, camera.Transform.LocalEuler, camera.FieldOfView);
        camera.Enabled = true;
        float shape = 0;
        Aim();

        // The player may give the window another shape. In between, others shake the camera.
        FrameUpdateMgr.RegisterLateUpdate(this, _ => Aim());

        void Aim()
        {
            if (camera == null || field == null || camera.Aspect == shape) return;

            shape = camera.Aspect;
            camera.Transform.Position = ViewOf(field, camera);
            camera.Transform.Rotation = field.view.Rotation;
        }
    }

    public void GiveBack()
    {
        if (usualView is { } usual && GameInstance.MainCamera.Alive is { } camera)
        {
            camera.Transform.LocalPosition = usual.Position;
            camera.Transform.LocalEuler = usual.Euler;
            camera.FieldOfView = usual.FieldOfView;
            camera.Enabled = false;
        }

        usualView = null;
        FrameUpdateMgr.UnregisterLateUpdate(this);
    }

    /// <summary>The field's own view; the more room there is beside it, the closer.</summary>
    static Vector3 ViewOf(Map.MapInfo field, Camera camera)
    {
        float room = Dizi.FightFraming.RoomBeside(camera);
        if (room == 0) return field.view.Position;

        var view = new ViewFitting(camera, field.view.Rotation);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            view.Add(nearCorner with { X = side * nearCorner.X });
            view.Add(farCorner with { X = side * farCorner.X }, new(0, MonsterHeight));
        }

        return Vector3.Lerp(field.view.Position, field.Transform.Position + view.Place(rims), room);
    }
}
