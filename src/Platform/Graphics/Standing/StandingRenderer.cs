using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Draws all <see cref="StandingPicture"/>s below its object in one batch. They stand on the ground, leaning back to face the camera, which
/// may move and tilt but always looks north. They are kept in strips and sorted from far to near, so moving the camera requires no sorting.
/// </summary>
public sealed class StandingRenderer : Renderer
{
    const float StripDepth = 2;

    readonly QuadBuffer buffer = new();
    List<Standing>?[] strips = [];

    // Empty strips are reused, and all have the same capacity, so a flight soon stops creating garbage.
    readonly Stack<List<Standing>> spares = new(1024);
    int stripCapacity = 64;

    Vertex[] corners = [];

    /// <summary>The longest diagonal of any picture so far. No picture extends further from its foot.</summary>
    float reach;

    /// <summary>Must be set before the first picture is added.</summary>
    public PicturePage? Page { get; set; }

    /// <summary>How far the ground extends to the north, starting at 0.</summary>
    public float Depth
    {
        get => strips.Length * StripDepth;
        set => strips = Count == 0
            ? new List<Standing>?[(int)MathF.Ceiling(value / StripDepth)]
            : throw new InvalidOperationException("The depth can't be changed while there are pictures.");
    }

    /// <summary>Whether the pictures lie on the ground instead, rotated like their objects.</summary>
    public bool Flat { get; set; }

    public int Count { get; private set; }

    // Always counts as visible, since the visible strips are determined while drawing.
    public override Bounds Bounds => new(new(0, 0, Depth / 2), new(1e9f));

    private protected override bool IsEmpty => Count == 0 || Page is not { IsReady: true };

    protected override void OnDestroy() => buffer.Dispose();

    internal void Add(in Standing picture)
    {
        var strip = strips[StripOf(picture.Z)] ??= spares.TryPop(out var spare) ? spare : new(stripCapacity);
        if (strip.Count == stripCapacity) GrowStrips();

        int at = strip.Count;
        while (at > 0 && strip[at - 1].Z < picture.Z) at--;
        strip.Insert(at, picture);
        Count++;
        reach = MathF.Max(reach, Page!.Pieces[picture.Piece].Size.Length() * picture.Size);
    }

    internal void Remove(float z, int id)
    {
        int index = StripOf(z);
        var strip = strips[index]!;

        // A loop, to avoid the garbage of a lambda.
        int at = 0;
        while (strip[at].Id != id) at++;
        strip.RemoveAt(at);
        Count--;
        if (strip.Count > 0) return;

        strips[index] = null;
        spares.Push(strip);
    }

    /// <summary>Writes the vertices of everything the camera sees, from far to near, and returns the number of quads.</summary>
    internal int Fill(Camera camera)
    {
        var place = camera.Transform;
        var eye = place.Position;
        var forward = place.Forward;
        var right = place.Right;
        var up = place.Up;

        // The strips at the upper and lower edge of the view.
        var half = camera.HalfView;
        int far = StripOf(GroundAlong(eye, forward + up * half.Y, camera.Far));
        int near = StripOf(GroundAlong(eye, forward - up * half.Y, 0) - reach);

        int count = 0;
        var pieces = Page!.Pieces;
        for (int index = far; index >= near; index--)
        {
            if (strips[index] is not { Count: > 0 } strip) continue;

            if (corners.Length < 4 * (count + strip.Count))
                Array.Resize(ref corners, 8 * (count + strip.Count));

            float distance = ((index + 1) * StripDepth - eye.Z) * forward.Z - eye.Y * forward.Y;
            float width = distance * half.X + reach;
            foreach (ref readonly var picture in CollectionsMarshal.AsSpan(strip))
            {
                if (MathF.Abs(picture.X - eye.X) > width) continue;

                if (Flat)
                {
                    var (sine, cosine) = MathF.SinCos(picture.Turn);
                    right = new(cosine, 0, -sine);
                    up = new(sine, 0, cosine);
                }

                ref readonly var piece = ref pieces[picture.Piece];
                Vector2 size = piece.Size * picture.Size, foot = piece.Foot * picture.Size;
                var corner = new Vector3(picture.X, 0, picture.Z) - right * foot.X - up * foot.Y;
                Vertex.Quad(corners.AsSpan(4 * count++, 4), corner, right * size.X, up * size.Y, piece.Uv, picture.Tint);
            }
        }

        return count;
    }

    void GrowStrips()
    {
        stripCapacity *= 2;
        foreach (var strip in strips) strip?.Capacity = stripCapacity;
        foreach (var spare in spares) spare.Capacity = stripCapacity;
    }

    private protected override void Draw(Camera? camera)
    {
        int count = Fill(camera!);
        if (count == 0) return;

        Material ??= new(Shader.Find("Map/Pictures")!);
        buffer.Upload(corners.AsSpan(0, 4 * count));
        Painter.Draw(buffer, 0, count, Matrix4x4.Identity, Page!.Texture, Material, OwnValues);
    }

    /// <summary>
    /// The z coordinate where that direction meets the ground. Above the horizon, <paramref name="horizon"/> is the distance to use.
    /// </summary>
    static float GroundAlong(Vector3 eye, Vector3 direction, float horizon) =>
        direction.Y < 0 ? eye.Z - direction.Z * (eye.Y / direction.Y) : eye.Z + horizon;

    int StripOf(float z) => Math.Clamp((int)(z / StripDepth), 0, strips.Length - 1);
}

/// <summary>The data of a picture that its renderer needs.</summary>
/// <param name="Turn">Rotation of a picture that lies on the ground, in radians.</param>
readonly record struct Standing(float X, float Z, float Size, float Turn, int Piece, int Id, uint Tint);
