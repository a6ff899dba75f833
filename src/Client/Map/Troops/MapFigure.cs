namespace G4;

public enum FigureAction { Stand, Move, Fight, Swing, Die, Skill }

/// <summary>Somebody who stands, walks or fights on the map, drawn frame by frame. The pictures look to the right.</summary>
public sealed class MapFigure : Component
{
    const float FramesPerSecond = 7;

    /// <summary>Figures that stand still change frames this much more slowly.</summary>
    const float StandingPace = .3f;

    static readonly Dictionary<(string Art, FigureAction Action, bool Up), Picture[]> frames = [];

    /// <summary>How many frames each <see cref="FigureAction"/> has.</summary>
    static readonly int[] counts = [2, 4, 4, 2, 3, 4];

    SpriteRenderer body = null!;
    Picture[] shown = [];
    string art = "";

    /// <summary>How far its frames have run, in seconds. Each figure begins elsewhere.</summary>
    float time;

    /// <summary>The <see cref="time"/> at which an action that is done only once is over; 0 for all others.</summary>
    float onceOver;

    public FigureAction Action { get; private set; }

    /// <summary>Whether the figure still does something that it does only once.</summary>
    public bool IsPlayingOnce => onceOver > 0;

    /// <summary>Whether the figure looks away from the camera.</summary>
    public bool LooksUp { get; private set; }

    /// <param name="name">The name of its pictures.</param>
    /// <param name="cloth">Null for somebody in their own clothes.</param>
    public void Dress(string name, Material? cloth, float size)
    {
        body = SceneObject.Get<SpriteRenderer>("Body");
        body.Material = cloth;
        body.Transform.LocalScale = new(size);
        art = name;

        // Figures in step look like one.
        time = Dice.Between(0, 1000) / 1000f;
        Show();
    }

    public void Play(FigureAction action, Vector3 direction)
    {
        bool up = direction.Z > MathF.Abs(direction.X) / 2;
        if (direction.X != 0) body.FlipX = direction.X < 0;
        if (action == Action && up == LooksUp) return;

        Action = action;
        LooksUp = up;
        if (action == FigureAction.Die) time = 0;
        onceOver = 0;
        Show();
    }

    /// <summary>Does something once, or that many times, and then stands still.</summary>
    public void PlayOnce(FigureAction action, Vector3 direction, int rounds = 1)
    {
        Play(action, direction);
        time = 0;
        onceOver = rounds * counts[(int)action] / FramesPerSecond;
    }

    protected override void OnUpdate()
    {
        if (shown.Length == 0) return;

        time += Clock.Delta * (Action == FigureAction.Stand ? StandingPace : 1);
        if (IsPlayingOnce && time >= onceOver)
        {
            onceOver = 0;
            Action = FigureAction.Stand;
            Show();
        }

        int frame = (int)(time * FramesPerSecond);
        bool staysAtEnd = Action == FigureAction.Die;
        int number = staysAtEnd ? Math.Min(frame, shown.Length - 1) : frame % shown.Length;
        body.Picture = shown[number];
    }

    void Show()
    {
        var key = (art, Action, LooksUp);
        if (!frames.TryGetValue(key, out var pictures)) frames[key] = pictures = Load();
        shown = pictures;
    }

    string PathOf(FigureAction action)
    {
        string deed = action.ToString().ToLowerInvariant();
        string facing = LooksUp ? "up" : "down";
        return $"Art/unit/{art}_{deed}_{facing}_";
    }

    Picture[] Load()
    {
        string path = PathOf(Action);

        // Whoever has no pictures of a skill just strikes.
        if (Action == FigureAction.Skill && !ResourceMgr.Exists($"{path}1.svg"))
            path = PathOf(FigureAction.Fight);

        Picture[] pictures = [.. Enumerable.Range(1, counts[(int)Action]).Select(number => ResourceMgr.LoadSprite(path + number))];
        foreach (var picture in pictures) picture.ExpectInWorld();
        return pictures;
    }
}
