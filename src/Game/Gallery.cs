namespace Launcher;

/// <summary>Shows the sample files in turn. One stays while it is being tried out; Escape brings the next at once.</summary>
sealed class Gallery : Component
{
    const float SecondsEach = 5;

    readonly string[] samples = [.. Sample.Files];
    SceneObject? shown;
    int next;
    float due;

    protected override void OnUpdate()
    {
        if (Input.PointerHeld || Input.Wheel != 0 || UIInput.Selected != null) due = Clock.RealTime + SecondsEach;
        if (Clock.RealTime < due && !Input.BackDown) return;

        shown.Alive?.Destroy();
        shown = Sample.Show(samples[next++ % samples.Length]);
        due = Clock.RealTime + SecondsEach;

        var window = shown.Children[^1];
        window.Children.Select(child => child.FindBelow<Animation>()).FirstOrDefault(clips => clips != null).Alive?.Play();
    }
}
