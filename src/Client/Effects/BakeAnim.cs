namespace Skeln;

/// <summary>
/// Plays clips that were drawn ahead of time into one sheet. It moves nothing itself: the renderers on its object and below learn which
/// frames to show and how fast, and the shader "Effects/Frames" does the rest.
/// </summary>
public sealed class BakeAnim : Component
{
    const string FirstClip = "cast_hit";

    static readonly ShaderKey animStart = "_AnimStart";
    static readonly ShaderKey animEnd = "_AnimEnd";
    static readonly ShaderKey animOff = "_AnimOff";
    static readonly ShaderKey frameRate = "_Speed";

    /// <summary>The clips of the sheet.</summary>
    public List<AnimData> anim = [];

    /// <summary>Frames a second.</summary>
    public float speed = 30;

    /// <summary>The frame of the clip that would have been shown when the clock began.</summary>
    float offset;

    /// <summary>A name that the sheet lacks changes nothing.</summary>
    public void PlayAnim(string name)
    {
        if (anim.Find(clip => clip.name == name) is { } known) PlayFrame(known, 0);
    }

    /// <param name="offFrame">Where in the clip it begins; below 0 it counts from the end.</param>
    public void PlayFrame(AnimData? clip, int offFrame)
    {
        if (clip is not { length: > 0 })
        {
            D.Log("PlayFrame Error: animData{0}", clip == null ? " is null" : ".length is 0");
            return;
        }

        offset = offFrame % clip.length - Clock.Time * speed;
        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            renderer.Values.Set(animStart, clip.index);
            renderer.Values.Set(animEnd, clip.index + clip.length);
        }

        TellPace();
    }

    /// <summary>The clip goes on from the frame that it shows.</summary>
    public void ChangeSpeed(float framesPerSecond)
    {
        offset += Clock.Time * (speed - framesPerSecond);
        speed = framesPerSecond;
        TellPace();
    }

    protected override void OnCreate() => PlayAnim(FirstClip);

    void TellPace()
    {
        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            renderer.Values.Set(animOff, offset);
            renderer.Values.Set(frameRate, speed);
        }
    }
}

/// <summary>A clip of the sheet: its first frame, and how many it has.</summary>
public sealed class AnimData
{
    public string name = "";
    public int index, length;
}
