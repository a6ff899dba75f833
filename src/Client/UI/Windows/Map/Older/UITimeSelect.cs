namespace UI;

/// <summary>Dial for a rally's waiting time. Each press selects the next one.</summary>
public sealed class UITimeSelect
{
    const int Steps = 4;

    SceneObject? root;
    Text time = null!;
    Image timeFill = null!;
    SceneObject arrow = null!;
    int curIndex;

    public int CurTimeSeconds => Minutes * 60;

    int Minutes => MetaConfig.RallyCountDown[curIndex];

    public void Init(SceneObject dial)
    {
        root = dial;
        time = dial.Get<Text>("BG/Text");
        timeFill = dial.Get<Image>("BG/Blue");
        arrow = dial.Child("BG/Arrow");
        dial.Child("BG").OnClick(OnChangeTime);
    }

    public void Reset()
    {
        curIndex = 0;
        RefreshTime();
    }

    public void RefreshTime()
    {
        if (root == null) return;

        time.Value = Minutes < 60
            ? $"{Minutes}{LocalizationMgr.Get("MENU_time_minute")}"
            : $"{Minutes / 60f:0.#}{LocalizationMgr.Get("MENU_time_hour")}";

        // A full circle stands for the longest time. The hand is at the end of the filled part.
        float share = (curIndex + 1f) / Steps;
        timeFill.Fill = share;
        arrow.Transform.LocalRotation = Quaternion.FromEuler(new(0, 0, 360 * (1 - share)));
    }

    public void SetVisable(bool state) => root.Alive?.Active = state;

    public void Dispose() => root = null;

    public void OnChangeTime()
    {
        curIndex = (curIndex + 1) % Steps;
        RefreshTime();
    }
}
