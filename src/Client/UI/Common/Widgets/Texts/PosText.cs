namespace UI;

/// <summary>A place on the world map; a click goes there.</summary>
public sealed class PosText : Component
{
    int mX, mY;

    public void InitData(int x, int y)
    {
        mX = x;
        mY = y;
        SceneObject.Get<Text>().Value = $"X:{x} Y:{y}";
    }

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, (_, _) => GoThere());

    void GoThere()
    {
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        MainTabs.GoToPosition(mX, mY, leaving: MainTabs.CloseWindows);
    }
}
