using System.Runtime.CompilerServices;
using Xunit;

namespace Testing;

/// <summary>
/// Acts like a player, with real input at the position of a node, and reads what a player sees. Only for the engine thread.
/// </summary>
public class GameDriver
{
    /// <summary>Seconds of game time that an action waits for a window to open and accept input.</summary>
    const float ActionTimeout = 3;

    /// <summary>Whether clicks, holds and drags come from a touch screen instead of a mouse. Set with FINGER=1.</summary>
    static readonly bool isOnTouchScreen = Environment.GetEnvironmentVariable("FINGER") == "1";

    Vector2 finger;

    /// <summary>Number of frames for which a dragging finger moves. Afterwards it rests for the same time.</summary>
    static int DragFrames => (int)MathF.Round(8 / 30f / Stage.FrameTime);

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++) Step();
    }

    public void Seconds(float seconds) => Frames((int)MathF.Ceiling(seconds / Stage.FrameTime - .001f));

    /// <summary>
    /// Steps frames until the condition holds, and gives other threads time to work. Fails after the given number of seconds of real time.
    /// </summary>
    public void Until(
        Func<bool> condition, float seconds = Stage.RealTimeout, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        while (!condition())
        {
            if (Environment.TickCount64 > end) Assert.Fail($"Timed out waiting for {what}");
            Step();
            Thread.Sleep(1);
        }
    }

    /// <summary>Returns the topmost visible node that matches; fails if there is none.</summary>
    public SceneObject Node(NodePath path) => path.Shown().FirstOrDefault() ?? throw Failure(path.ReasonNotShown());

    /// <summary>
    /// Returns all visible matches, such as the rows of a list: topmost canvas first, then from top left to bottom right.
    /// </summary>
    public SceneObject[] All(NodePath path) => path.Shown();

    /// <summary>Whether the node exists, is active, not faded out, and within the screen and its masks. It may be covered.</summary>
    public bool IsShown(NodePath path) => path.Shown().Length > 0;

    /// <summary>Returns the value of an input field, or the first visible text at or below the node, without its tags.</summary>
    public string Text(NodePath path)
    {
        var node = Node(path);
        if (node.Find<InputField>() is { } field) return field.Value;

        var text = node.AllBelow<Text>().FirstOrDefault(text => text.Enabled && Sight.Of(text.SceneObject).Hidden == null)
            ?? throw Failure($"{node.Path} shows no text.");
        return string.Concat(Markup.Read(text.Value, text.Tags).Select(letter => letter.Char));
    }

    /// <summary>Returns the middle of the node's visible part in screen pixels.</summary>
    public Vector2 PositionOf(NodePath path) => Sight.Of(Node(path)).Area.Center;

    /// <summary>Returns a point at which a touch would reach the node now; null if it is hidden, covered or locked.</summary>
    public Vector2? TouchPoint(NodePath path) =>
        path.Shown().Select(node => Sight.Of(node).FindTouchPoint()).FirstOrDefault(point => point != null);

    /// <summary>Returns all parts of the interface that would react to a click or a drag now.</summary>
    public SceneObject[] Controls() =>
    [
        .. World.Roots.SelectMany(root => root.AllBelow<Component>())
            .Where(component => component is { IsRunning: true } and (IClickHandler or IDragHandler or IPressHandler))
            .Select(component => component.SceneObject)
            .Distinct()
            .Where(node => TouchPoint(node) != null),
    ];

    /// <param name="within">Seconds to wait. Fails if the node can't be touched by then.</param>
    public void Click(NodePath path, float within = ActionTimeout) => Tap(Reach(path, within));

    /// <summary>Clicks the given point of the screen.</summary>
    public void Tap(Vector2 point)
    {
        Press(point);
        Release();
    }

    public void Hold(NodePath path, float seconds)
    {
        Press(path);
        Seconds(seconds);
        Release();
    }

    /// <summary>Puts the finger down. It stays down until <see cref="Release"/>.</summary>
    public void Press(NodePath path) => Press(Reach(path));

    /// <inheritdoc cref="Press(NodePath)"/>
    public void Press(Vector2 point) => Touch(point, TouchPhase.Began);

    /// <summary>Moves the finger that is down, at a constant speed over several frames.</summary>
    public void MoveTo(Vector2 point, int? frames = null)
    {
        var from = finger;
        int steps = frames ?? DragFrames;
        for (int i = 1; i <= steps; i++) Touch(Vector2.Lerp(from, point, (float)i / steps), TouchPhase.Moved);
    }

    /// <summary>Lifts the finger, and steps one more frame for anything that a click postpones.</summary>
    public void Release()
    {
        Touch(finger, TouchPhase.Ended);
        Step();
    }

    /// <summary>Clicks near the middle of the top edge, which dialogs don't cover.</summary>
    public void TapTopEdge() => Tap(Screen.Size * new Vector2(.5f, .94f));

    /// <summary>
    /// Drags a node to the right and up by the given number of design pixels. The finger rests before it lifts, unless it flings.
    /// </summary>
    public void Drag(NodePath path, Vector2 by, bool fling = false)
    {
        var from = Reach(path);
        Drag(from, from + by * Screen.Height / Screen.DesignHeight, fling);
    }

    public void Drag(NodePath from, NodePath to) => Drag(Reach(from), PositionOf(to));

    /// <summary>Drags from one point of the screen to another.</summary>
    public void Drag(Vector2 from, Vector2 to, bool fling = false)
    {
        Press(from);
        MoveTo(to);
        if (!fling) Frames(DragFrames);
        Release();
    }

    /// <summary>Turns the mouse wheel over a node; positive is up. Waits until a list has stopped scrolling.</summary>
    public void Wheel(NodePath path, float notches) => Wheel(Reach(path), notches);

    /// <inheritdoc cref="Wheel(NodePath, float)"/>
    public void Wheel(Vector2 point, float notches)
    {
        Host.Wheel(point, notches);
        Seconds(.6f);
    }

    /// <summary>Clicks an input field and replaces its text.</summary>
    public void Type(NodePath path, string text)
    {
        Click(path);
        if (UIInput.Selected.Alive?.Find<InputField>() == null)
            throw Failure($"{path} didn't get the keyboard focus.");

        Input.AddKey(new(Key.SelectAll));
        Type("\b" + text);
    }

    /// <summary>Types into the field with the keyboard focus. '\b' is the backspace key, '\n' the enter key, '\t' the tab key.</summary>
    public void Type(string text)
    {
        Host.Type(text);
        Frames(2);
    }

    /// <summary>The current mouse pointer.</summary>
    public static Hand Hand => MousePointer.Shown;

    /// <summary>Moves the mouse to a node without pressing a button, and waits for the node to react.</summary>
    public void Point(NodePath path) => Point(Reach(path));

    /// <inheritdoc cref="Point(NodePath)"/>
    public void Point(Vector2 point)
    {
        Host.Touch(0, finger = point, TouchPhase.Moved);
        Seconds(.3f);
    }

    /// <summary>
    /// Presses keys that type no text, one after another, for example "Down PageDown Home". Holds each for the given number of seconds.
    /// </summary>
    public void Keys(string names, float? seconds = null)
    {
        foreach (var key in names.Split(' ').Select(Enum.Parse<Key>))
        {
            Input.AddKey(new(key));
            Seconds(seconds ?? Stage.FrameTime);
            Input.ReleaseKey(key);
        }

        Seconds(.6f);
    }

    /// <summary>Presses the Escape key.</summary>
    public void Back()
    {
        Host.Back();
        Frames(2);
    }

    /// <summary>Resizes the window, like a player who drags its edge. The next test starts with the usual size.</summary>
    public void Resize(int width, int height)
    {
        Screen.Resize(width, height);
        Frames(2);
    }

    /// <summary>
    /// Resizes the window while the player still holds its edge: the shape is new, but the number of pixels is still the old one.
    /// </summary>
    public void Reshape(int width, int height)
    {
        Screen.Reshape(new(width, height));
        Frames(2);
    }

    /// <summary>Saves the screen as artifacts/pictures/NAME.png and returns that path. Needs a window.</summary>
    public string Picture(string name)
    {
        string file = Path.Combine(Repo.Artifacts, "pictures", name + ".png");
        Host.SavePicture(file);
        return file;
    }

    /// <summary>Steps one frame. A driver for the whole program also runs its server and its sockets here.</summary>
    protected virtual void Step() => Host.Step(Stage.FrameTime);

    /// <summary>Returns the path of the object that a touch at the given point of the screen would hit.</summary>
    public static string? HitAt(Vector2 point) => UIInput.TopHit(point)?.Path;

    static Exception Failure(string message) => Xunit.Sdk.FailException.ForFailure(message);

    void Touch(Vector2 point, TouchPhase phase)
    {
        finger = point;
        if (isOnTouchScreen)
            Fingers.Take(0, point, phase);
        else
            Host.Touch(0, point, phase);
        Step();
    }

    /// <summary>
    /// Waits until a touch can reach the node and, for up to three more seconds, until the node has stopped moving and the touch wouldn't
    /// count as the second click of a double click. Returns the point to touch.
    /// </summary>
    Vector2 Reach(NodePath path, float within = ActionTimeout)
    {
        Vector2? last = null;
        float seen = 0;
        for (float waited = 0; ; waited += Stage.FrameTime)
        {
            var point = TouchPoint(path);
            if (point != null)
            {
                // No server messages are handled during a click. They arrive after one frame and are handled in the next.
                bool hasHeard = seen > Stage.FrameTime;
                bool isReady = hasHeard && Vector2.Distance(point.Value, last ?? Vector2.NaN) < 1 && !DoubleClick.ShouldIgnore(point.Value);
                if (isReady || seen > ActionTimeout) return point.Value;
                seen += Stage.FrameTime;
            }
            else if (waited > within)
            {
                throw Failure(path.Shown() is [var top, ..] ? Sight.Of(top).ReasonNotTouchable() : path.ReasonNotShown());
            }

            last = point;
            Step();
            if (point == null) Thread.Sleep(2);
        }
    }
}
