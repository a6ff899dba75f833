namespace Game.Level;

/// <summary>Controls the battle camera while it shows the merge field, for all aspect ratios.</summary>
public sealed class FieldCamera
{
    /// <summary>How much must be visible above the far corners, so that there is room for a boss.</summary>
    const float MonsterHeight = 2.6f;

    /// <summary>Margins on wide screens, for the curtain with the levels and the menu with its large button.</summary>
    static readonly Vector4 rims = new(0, 170, 0, 246);

    // The area that must be visible: its right corners, relative to the field. The left ones mirror them.
    static readonly Vector3 nearCorner = new(4.7f, 0, -6.85f);
    static readonly Vector3 farCorner = new(4.9f, 0, 5.2f);

    /// <summary>The camera's original settings, to be restored after the visit.</summary>
    (Vector3 Position, Vector3 Euler, float FieldOfView)? savedView;

    public void Take()
    {
        if (GameInstance.MainCamera.Alive is not { } camera || MapManager.I.MapInfo_.Alive is not { } field)
            return;

        // The stages' controller may still control the camera, and would reset it when the window is resized.
        Dizi.FightingCamController.I.Dispose();
        savedView = (camera.Transform.LocalPosition, camera.Transform.LocalEuler, camera.FieldOfView);
        camera.Enabled = true;
        float shape = 0;
        UpdateView();

        // Only update the camera when the aspect ratio has changed, so that it can be shaken in the meantime.
        FrameUpdateMgr.RegisterLateUpdate(this, _ => UpdateView());

        void UpdateView()
        {
            if (camera == null || field == null || camera.Aspect == shape) return;

            shape = camera.Aspect;
            camera.Transform.Position = CalculatePosition(field, camera);
            camera.Transform.Rotation = field.view.Rotation;
        }
    }

    public void RestoreCamera()
    {
        if (savedView is { } usual && GameInstance.MainCamera.Alive is { } camera)
        {
            camera.Transform.LocalPosition = usual.Position;
            camera.Transform.LocalEuler = usual.Euler;
            camera.FieldOfView = usual.FieldOfView;
            camera.Enabled = false;
        }

        savedView = null;
        FrameUpdateMgr.UnregisterLateUpdate(this);
    }

    /// <summary>Returns the camera position. The more space there is at the sides, the closer the camera gets.</summary>
    static Vector3 CalculatePosition(Map.MapInfo field, Camera camera)
    {
        float room = Dizi.FightFraming.SpareWidthRatio(camera);
        if (room == 0) return field.view.Position;

        var view = new ViewFitter(camera, field.view.Rotation);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            view.Add(nearCorner with { X = side * nearCorner.X });
            view.Add(farCorner with { X = side * farCorner.X }, new(0, MonsterHeight));
        }

        return Vector3.Lerp(field.view.Position, field.Transform.Position + view.Place(rims), room);
    }
}
