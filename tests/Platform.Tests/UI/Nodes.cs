/*
 * Builds the windows, cameras and nodes that the interface tests use, and reads positions back in
 * a form that is easy to compare. NewWindow makes the root, Node and Box add children below it,
 * and With adds components while it hands back the same node, so a whole tree can be written as
 * one chain.
 */
namespace Platform.Tests;

/// <summary>Shortcuts to build a small interface in code.</summary>
static class Nodes
{
    /// <summary>
    /// Without a parent the window becomes a root. The camera may be null and is passed to the
    /// canvas as it is.
    /// </summary>
    public static SceneObject NewWindow(string name = "Window", SceneObject? parent = null, Camera? camera = null)
    {
        var window = new SceneObject(name, parent);
        window.Add<Canvas>().Camera = camera;
        window.Add<CanvasScaler>();
        return window;
    }

    public static Camera NewCamera()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Orthographic = true;
        camera.HalfHeight = 9.6f;
        camera.Background = Color.Black;
        camera.Clear = CameraClear.Color;
        return camera;
    }

    extension(SceneObject node)
    {
        /// <summary>Left, top, width and height, measured from the parent's top-left corner.</summary>
        public string Frame
        {
            // Rectangles have y pointing up and an origin that needn't be a corner, so both edges
            // are taken relative to the parent's rectangle. If that reaches from -200 to 200, a
            // child whose top is at 180 gets 20. Values are rounded to whole numbers. A root has
            // no parent and throws here.
            get
            {
                var parent = node.Parent!.RectTransform;
                var rect = node.RectTransform.RectIn(parent);
                return FormattableString.Invariant(
                    $"{rect.X - parent.Rect.X:0} {parent.Rect.Max.Y - rect.Max.Y:0} {rect.Width:0} {rect.Height:0}");
            }
        }

        // A size or alignment left null is passed on as null, so Place decides what it means.
        public SceneObject Node(
            string name = "", Extent? width = null, Extent? height = null, TextAlign? at = null, Vector2 offset = default)
        {
            var child = new SceneObject(name, node);
            child.RectTransform.Place(new() { Width = width, Height = height, At = at, Offset = offset });
            return child;
        }

        /// <summary>Adds a child, positioned from the bottom-left corner.</summary>
        public SceneObject Box(string name, float x, float y, float width, float height) =>
            node.Node(name, width, height, TextAlign.BottomLeft, new(x, y));

        // The component is added first and set up afterwards. Use Add instead where the component
        // itself is needed.
        public SceneObject With<T>(Action<T>? setUp = null) where T : Component, new()
        {
            var component = node.Add<T>();
            setUp?.Invoke(component);
            return node;
        }

        public SceneObject WithColor(string color) => node.With<Image>(image => image.Color = Color.Parse(color));

        public SceneObject WithText(string value, bool wrap = false) => node.With<Text>(text => (text.Value, text.Wrap) = (value, wrap));
    }
}
