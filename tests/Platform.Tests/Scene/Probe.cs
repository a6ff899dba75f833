/*
 * Turns each lifecycle callback into a word in Heard, which Take joins with spaces, as in "create
 * enable". Tests assign Updated and Destroyed to run code of their own inside those callbacks.
 */
namespace Platform.Tests;

/// <summary>Records the callbacks that it gets.</summary>
sealed class Probe : Component
{
    public List<string> Heard { get; } = [];
    public Action? Updated, Destroyed;

    /// <summary>Returns the callbacks since the last call.</summary>
    public string Take()
    {
        string heard = string.Join(' ', Heard);
        Heard.Clear();
        return heard;
    }

    protected override void OnCreate() => Heard.Add("create");
    protected override void OnEnable() => Heard.Add("enable");
    protected override void OnStart() => Heard.Add("start");
    protected override void OnLateUpdate() => Heard.Add("late");
    protected override void OnDisable() => Heard.Add("disable");

    protected override void OnUpdate()
    {
        // The word is recorded first, so it stays even when the test's action throws.
        Heard.Add("update");
        Updated?.Invoke();
    }

    protected override void OnDestroy()
    {
        Heard.Add("destroy");
        Destroyed?.Invoke();
    }
}
