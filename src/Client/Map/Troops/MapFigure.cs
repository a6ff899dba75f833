namespace G4;

public enum FigureAction { Stand, Move, Fight, Swing, Die, Skill }

/// <summary>An animated character on the map. All pictures face right and are mirrored if necessary.</summary>
public sealed class MapFigure : Component
{
    const float FramesPerSecond = 7;

    /// <summary>Factor for the animation speed of standing figures.</summary>
    const float IdleSpeedFactor = .3f;

    static readonly Dictionary<(string Art, FigureAction Action, bool Up), Picture[]> frames = [];

    /// <summary>How many frames each <see cref="FigureAction"/> has.</summary>
    static readonly int[] counts = [2, 4, 4, 2, 3, 4];

    SpriteRenderer body = null!;
    Picture[] shown = [];
    string art = "";

    /// <summary>Animation time in seconds.</summary>
    float time;

    /// <summary>The <see cref="time"/> at which an action started with <see cref="PlayOnce"/> ends; 0 for all others.</summary>
    float playOnceEnd;

    public FigureAction Action { get; private set; }

    /// <summary>Whether an action started with <see cref="PlayOnce"/> is in progress.</summary>
    public bool IsPlayingOnce => playOnceEnd > 0;

    /// <summary>Whether the figure looks away from the camera.</summary>
    public bool FacesAway { get; private set; }

    /// <param name="name">Name of the pictures.</param>
    /// <param name="material">Material for the side's colour; null to keep the original colours.</param>
    public void SetAppearance(string name, Material? material, float size)
    {
        body = SceneObject.Get<SpriteRenderer>("Body");
        body.Material = material;
        body.Transform.LocalScale = new(size);
        art = name;

        // Start at a random frame, so that the figures don't all move in step.
        time = Dice.Between(0, 1000) / 1000f;
        Show();
    }

    public void Play(FigureAction action, Vector3 direction)
    {
        bool up = direction.Z > MathF.Abs(direction.X) / 2;
        if (direction.X != 0) body.FlipX = direction.X < 0;
        if (action == Action && up == FacesAway) return;

        Action = action;
        FacesAway = up;
        if (action == FigureAction.Die) time = 0;
        playOnceEnd = 0;
        Show();
    }

    /// <summary>Plays an action once, or as many times as given, and then stands still.</summary>
    public void PlayOnce(FigureAction action, Vector3 direction, int rounds = 1)
    {
        Play(action, direction);
        time = 0;
        playOnceEnd = rounds * counts[(int)action] / FramesPerSecond;
    }

    protected override void OnUpdate()
    {
        if (shown.Length == 0) return;

        time += Clock.Delta * (Action == FigureAction.Stand ? IdleSpeedFactor : 1);
        if (IsPlayingOnce && time >= playOnceEnd)
        {
            playOnceEnd = 0;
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
        var key = (art, Action, FacesAway);
        if (!frames.TryGetValue(key, out var pictures)) frames[key] = pictures = Load();
        shown = pictures;
    }

    string PathOf(FigureAction action)
    {
        string actionName = action.ToString().ToLowerInvariant();
        string facing = FacesAway ? "up" : "down";
        return $"Art/unit/{art}_{actionName}_{facing}_";
    }

    Picture[] Load()
    {
        string path = PathOf(Action);

        // If there are no pictures for a skill, use those for an attack.
        if (Action == FigureAction.Skill && !ResourceMgr.Exists($"{path}1.svg"))
            path = PathOf(FigureAction.Fight);

        Picture[] pictures = [.. Enumerable.Range(1, counts[(int)Action]).Select(number => ResourceMgr.LoadSprite(path + number))];
        foreach (var picture in pictures) picture.PrepareForWorld();
        return pictures;
    }
}
