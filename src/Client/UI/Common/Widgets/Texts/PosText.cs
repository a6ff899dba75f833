using Skeln.Map;

namespace UI;

/// <summary>A place on the world map; a click closes all windows and goes there.</summary>
public sealed class PosText : Component
{
    const int JumpSound = 15220032;

    int mX, mY;

    public void InitData(int x, int y)
    {
        (mX, mY) = (x, y);
        SceneObject.Get<Text>().Value = $"X:{x} Y:{y}";
    }

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, (_, _) => GoThere());

    void GoThere()
    {
        WndMgr.HideAll(typeof(UIMainPopup));
        PopupManager.I.ClearAllLayer();
        UIMainPopup.I?.TrySwitch("World");
        GameAudio.PlayAudio(JumpSound);
        MapCameraMgr.MoveCameraToTarget(mX, mY, "city_world", .5f, .8f, null, true, true);
    }
}
