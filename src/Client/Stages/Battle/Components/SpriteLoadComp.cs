namespace Dizi.Game.Comp;

/// <summary>Loads a unit's model, and announces it as <see cref="EVENT_LOAD_CONTENT_OK"/>.</summary>
public sealed class SpriteLoadComp : SpriteComp
{
    public const string EVENT_LOAD_CONTENT_OK = "EVENT_LOAD_CONTENT_OK";

    event Action? Loaded;

    public string? currShowModelPath { get; private set; }

    /// <summary>
    /// The model, available once the unit has been started up. During a fight, only the model moves, not the unit's own object.
    /// </summary>
    public SceneObject GoChar { get; private set; } = null!;

    /// <summary>Loads another model, unless it is already shown. If it is missing, uses a placeholder.</summary>
    public void Load(string path)
    {
        if (path == currShowModelPath) return;

        UnLoadRes();
        currShowModelPath = path;
        GoChar = BattleAssets.Load(path, "SpriteLoadComp Load failed! ").Alive ?? CreatePlaceholder();
        GoChar.Name = Path.GetFileNameWithoutExtension(path);
        DispatchEvent(EVENT_LOAD_CONTENT_OK, GoChar);

        var waiting = Loaded;
        Loaded = null;
        waiting?.Invoke();
    }

    /// <summary>Runs the action once the model is loaded, possibly immediately.</summary>
    public void RegisterResLoadDoneAction(Action<object?> action, object? parameter)
    {
        if (GoChar != null)
            action(parameter);
        else
            Loaded += () => action(parameter);
    }

    public override void Dispose()
    {
        Loaded = null;
        currShowModelPath = null;
    }

    void UnLoadRes()
    {
        if (GoChar == null) return;

        actor.EffectComp.Reset();
        GoChar.Active = false;
        GoChar.Destroy();
    }

    static SceneObject CreatePlaceholder()
    {
        var model = new SceneObject("StandIn");
        var figure = new SceneObject("Figure", model);
        figure.Add<SpriteRenderer>().Picture = Picture.Missing;
        figure.Transform.LocalScale = new(.5f);
        return model;
    }
}
