namespace Launcher;

/// <summary>Shows the sample files in turn. A click brings the next at once, Escape ends the program.</summary>
sealed class Gallery : Component
{
    const float SecondsEach = 5;

    readonly string[] samples = [.. Sample.Files];
    SceneObject? shown;
    int next;
    float due;

    protected override void OnUpdate()
    {
        if (Input.BackDown) App.Quit();
        if (Clock.RealTime < due && !Input.PointerUp) return;

        shown.Alive?.Destroy();
        shown = Sample.Show(samples[next++ % samples.Length]);
        due = Clock.RealTime + SecondsEach;

        var window = shown.Children[^1];
        window.Children.Select(child => child.FindBelow<Animation>()).FirstOrDefault(clips => clips != null).Alive?.Play();
    }
}
