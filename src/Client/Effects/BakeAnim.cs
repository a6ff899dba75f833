namespace Skeln;

/// <summary>
/// Plays clips that are baked into a sprite sheet. This component only passes frames and speed to the active renderers on its object and
/// below; the shader "Effects/Frames" does the animation.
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

    /// <summary>Frames per second.</summary>
    public float speed = 30;

    /// <summary>The clip's frame at time 0 of the clock. The shader adds time × speed to it.</summary>
    float offset;

    /// <summary>Does nothing if the sheet has no clip of this name.</summary>
    public void PlayAnim(string name)
    {
        if (anim.Find(clip => clip.name == name) is { } match) PlayFrame(match, 0);
    }

    /// <param name="offFrame">The frame of the clip to start at; negative values count from the end.</param>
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

        ApplySpeed();
    }

    /// <summary>The clip continues from the frame it currently shows.</summary>
    public void ChangeSpeed(float framesPerSecond)
    {
        offset += Clock.Time * (speed - framesPerSecond);
        speed = framesPerSecond;
        ApplySpeed();
    }

    protected override void OnCreate() => PlayAnim(FirstClip);

    void ApplySpeed()
    {
        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            renderer.Values.Set(animOff, offset);
            renderer.Values.Set(frameRate, speed);
        }
    }
}

/// <summary>A clip of the sheet: its first frame and its number of frames.</summary>
public sealed class AnimData
{
    public string name = "";
    public int index, length;
}
