using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Throws small pictures about in the object's own space: pixels in a window, units in the world. It restarts when its object is activated.
/// A Vector2 that is called a range gives each particle a random value between its two numbers.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>How many seconds of its way a particle's tail shows.</summary>
    const float TailTime = .15f;

    /// <summary>Dice of their own: what is only seen must not change how a fight goes.</summary>
    static readonly Random random = new(1);

    readonly List<Particle> particles = [];

    /// <summary>Seconds since the round has begun; 0 until its first particles are thrown.</summary>
    float time;

    /// <summary>How many particles are due, in parts too.</summary>
    float owed;

    /// <summary>A round is on.</summary>
    bool running;

    bool paused;

    /// <summary>Null takes the material's texture.</summary>
    public Picture? Picture { get; set; }
    public Color Color { get; set; } = Color.White;

    /// <summary>When off, no new particles come, but the living ones stay.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; }

    /// <summary>Particles at once, at the start of each round.</summary>
    public int Burst { get; set; }

    /// <summary>Seconds of a round.</summary>
    public float Length { get; set; } = 1;

    public bool Loop { get; set; } = true;
    public int MaxParticles { get; set; } = 200;

    /// <summary>How fast its time runs.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Each particle draws a fading tail.</summary>
    public bool Trails { get; set; }

    /// <summary>Range, in seconds.</summary>
    public Vector2 Life { get; set; } = Vector2.One;

    /// <summary>Range of the width.</summary>
    public Vector2 StartSize { get; set; } = Vector2.One;

    /// <summary>The middle of <see cref="SpeedRange"/>; writing it gives all particles that one speed.</summary>
    public float StartSpeed
    {
        get => (SpeedRange.X + SpeedRange.Y) / 2;
        set => SpeedRange = new(value);
    }

    public Vector2 SpeedRange { get; set; }

    /// <summary>Range of the direction, in degrees: 0 is right, 90 up.</summary>
    public Vector2 Spread { get; set; } = new(0, 360);

    /// <summary>In degrees. Spinning particles start at any angle.</summary>
    public float StartRotation { get; set; }

    /// <summary>Range, in degrees a second, either way round.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Factors of the size, spread evenly over the life.</summary>
    public float[] Grow { get; set; } = [];

    /// <summary>Factors of the alpha, spread evenly over the life.</summary>
    public float[] Fade { get; set; } = [];

    /// <summary>Width and height of where particles begin.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Acceleration.</summary>
    public Vector3 Pull { get; set; }

    /// <summary>Whether it isn't paused, and is still in a round or has particles alive.</summary>
    public bool IsPlaying => !paused && (running || particles.Count > 0);

    public int Count => particles.Count;

    public override Bounds Bounds
    {
        get
        {
            float reach = 0, growth = 1;
            foreach (float factor in Grow) growth = Math.Max(growth, factor);
            foreach (var particle in particles)
                reach = Math.Max(reach, particle.Position.Length() + particle.Size * growth);
            return new Bounds(default, new(2 * reach)).Through(Transform.LocalToWorld);
        }
    }

    private protected override bool IsEmpty => particles.Count == 0;

    /// <summary>Goes on after a pause, and starts anew after the end.</summary>
    public void Play(bool children = true)
    {
        if (children)
        {
            foreach (var system in SceneObject.AllBelow<ParticleSystem>())
                system.Play(children: false);
        }

        paused = false;
        if (running) return;

        running = true;
        time = 0;
        owed = 0;
    }

    public void Pause() => paused = true;

    /// <summary>Throws no more particles. Those that are alive finish unless <paramref name="clear"/> takes them away.</summary>
    public void Stop(bool clear = false, bool children = true)
    {
        if (children)
        {
            foreach (var system in SceneObject.AllBelow<ParticleSystem>())
                system.Stop(clear, children: false);
        }

        running = false;
        paused = false;
        if (clear) particles.Clear();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Play(children: false);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop(clear: true, children: false);
    }

    internal override void OnAnimate()
    {
        float seconds = Clock.Delta * Speed;
        if (paused || seconds <= 0) return;

        Age(seconds);
        if (running) Emit(seconds);
    }

    private protected override void Draw(Camera? camera)
    {
        var matrix = Transform.LocalToWorld;
        var (right, up, forward) = camera?.Axes ?? (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);
        float scale = matrix.Y.Length();
        float tallness = Picture != null ? Picture.Size.Y / Picture.Size.X : 1;
        var texture = Picture.Alive?.Texture;
        var uv = Picture.Alive?.Uv ?? new(0, 0, 1, 1);

        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
        {
            float share = particle.Age / particle.Life;
            float size = particle.Size * Along(Grow, share) * scale;
            var color = Color with { A = Color.A * Along(Fade, share) };
            var center = Vector3.Transform(particle.Position, matrix);
            if (Trails) DrawTail(particle, center, size, color);

            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(particle.Angle + particle.Spin * particle.Age));
            var width = (right * cos + up * sin) * size;
            var height = (up * cos - right * sin) * (size * tallness);
            var quad = Painter.Quads(1, texture, Material, OwnValues);
            Vertex.Quad(quad, center - (width + height) / 2, width, height, uv, Vertex.Pack(color));
        }

        void DrawTail(in Particle particle, Vector3 head, float size, Color color)
        {
            var tail = Vector3.TransformNormal(particle.Velocity, matrix) * -Math.Min(TailTime, particle.Age);
            var across = Vector3.Cross(forward, tail).Unit * (size / 2);
            var quad = Painter.Quads(1, texture, Material, OwnValues);
            Vertex.Quad(quad, head - across / 2, tail, across, uv, Vertex.Pack(color));

            uint faded = Vertex.Pack(color with { A = 0 });
            quad[2].Rgba = faded;
            quad[3].Rgba = faded;
        }
    }

    static float Pick(Vector2 range) => float.Lerp(range.X, range.Y, random.NextSingle());

    static float Along(float[] factors, float share)
    {
        if (factors.Length < 2) return factors is [float only] ? only : 1;

        float place = share * (factors.Length - 1);
        int index = Math.Min((int)place, factors.Length - 2);
        return float.Lerp(factors[index], factors[index + 1], place - index);
    }

    void Age(float seconds)
    {
        foreach (ref var particle in CollectionsMarshal.AsSpan(particles))
        {
            particle.Age += seconds;
            particle.Velocity += Pull * seconds;
            particle.Position += particle.Velocity * seconds;
        }

        particles.RemoveAll(static particle => particle.Age >= particle.Life);
    }

    void Emit(float seconds)
    {
        bool isRoundBeginning = time == 0;
        owed += Rate * seconds + (isRoundBeginning ? Burst : 0);
        for (; owed >= 1; owed--)
            if (Emitting && particles.Count < MaxParticles) particles.Add(NewParticle());

        time += seconds;
        if (time >= Length)
        {
            running = Loop;
            time = 0;
        }
    }

    Particle NewParticle()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Pick(Spread)));
        float spin = Pick(Spin) * (random.Next(2) == 0 ? -1 : 1);
        return new()
        {
            Position = new(Area * new Vector2(Pick(new(-.5f, .5f)), Pick(new(-.5f, .5f))), 0),
            Velocity = new Vector3(cos, sin, 0) * Pick(SpeedRange),
            Life = Math.Max(Pick(Life), float.Epsilon),
            Size = Pick(StartSize),
            Angle = StartRotation + (spin == 0 ? 0 : Pick(new(0, 360))),
            Spin = spin,
        };
    }

    struct Particle
    {
        public Vector3 Position, Velocity;
        public float Age, Life, Size, Angle, Spin;
    }
}
