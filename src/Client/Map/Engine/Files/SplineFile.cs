namespace Skeln.Map;

/// <summary>The file with the roads and other lines of a <see cref="SplineLayer"/>.</summary>
public sealed class SplineFile
{
    public Spline[] Objects = [];
    public config.MapLayerLODConfig Levels = new() { lodConfigs = [new() { changeZoom = 1, changeZoomThreshold = 0 }] };

    /// <exception cref="InvalidDataException">The file ends too early.</exception>
    public static SplineFile Read(byte[] file)
    {
        var splines = new SplineFile();
        splines.Describe(MapStream.Read(file));
        return splines;
    }

    public byte[] Save() => MapStream.Write(Describe);

    void Describe(MapStream s)
    {
        var version = new Version(1, 0);
        s.Value(ref version);
        s.Items(ref Objects, minSize: 32, (ref Spline spline) =>
        {
            spline ??= new();
            s.Area(ref spline.Bounds);
            s.Text(ref spline.TemplatePath);
            s.Value(ref spline.Position);
        });
        s.Items(ref Levels.lodConfigs, minSize: 14, (ref config.MapLayerLODConfigItem level) =>
        {
            if (s.IsReading) level = new();
            s.Value(ref level.changeZoom);
            s.Value(ref level.changeZoomThreshold);
            s.Flag(ref level.hideObject);
            s.Value(ref level.shaderLOD);
            s.Flag(ref level.useRenderTexture);
        });
    }

    public sealed class Spline
    {
        public Rect Bounds;
        public string TemplatePath = "";
        public Vector3 Position;
    }
}
