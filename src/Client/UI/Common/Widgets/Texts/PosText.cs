using Skeln.Map;

namespace UI;

/// <summary>A place on the world map; a click closes all windows and goes there.</summary>
public sealed class PosText : Component
{
    int mX, mY;

    public void InitData(int x, int y)
    {
        mX = x;
        mY = y;
        SceneObject.Get<Text>().Value = $"X:{x} Y:{y}";
    }

    /// <summary>Turns to the world map and flies there.</summary>
    /// <param name="leaving">Closes what would lie over the map.</param>
    public static void FlyTo(float x, float z, Action? leaving = null)
    {
        MainTabs.GoTo(WORLD, MoveCamera, leaving);

        void MoveCamera() => MapCameraMgr.MoveCameraToTarget(
            x, z, "city_world", moveDuration: .5f, zoomDuration: .8f, onReach: null, forceMoving: true, clampToBorder: true);
    }

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, (_, _) => GoThere());

    void GoThere()
    {
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        FlyTo(mX, mY, leaving: MainTabs.CloseWindows);
    }
}
