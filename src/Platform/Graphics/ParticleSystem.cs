using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Emits small pictures in the object's own space, measured in design units in a window and in world units elsewhere. Restarts when its
/// object is activated. Where a Vector2 is called a range, each particle gets a random value between its two numbers.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>Length of a particle's tail, as seconds of its movement.</summary>
    const float TailDuration = .15f;

    /// <summary>Separate from the game's random numbers, as visual effects must not change the course of a fight.</summary>
    static readonly Random random = new(1);

    readonly List<Particle> particles = [];

    /// <summary>Seconds since the current round began; 0 until its first frame, in which the burst is emitted.</summary>
    float time;

    /// <summary>Number of particles due to be emitted, including fractions.</summary>
    float pendingCount;

    /// <summary>Whether a round is in progress.</summary>
    bool running;

    bool paused;

    /// <summary>Null for the material's texture.</summary>
    public Picture? Picture { get; set; }
    public Color Color { get; set; } = Color.White;

    /// <summary>If false, no new particles are emitted, but existing ones live on.</summary>
    public bool Emitting { get; set; } = true;

    /// <summary>Particles per second.</summary>
    public float Rate { get; set; }

    /// <summary>Number of particles emitted at once at the start of each round.</summary>
    public int Burst { get; set; }

    /// <summary>Duration of a round in seconds.</summary>
    public float Length { get; set; } = 1;

    public bool Loop { get; set; } = true;
    public int MaxParticles { get; set; } = 200;

    /// <summary>Factor for the speed of the whole effect.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether each particle has a fading tail.</summary>
    public bool Trails { get; set; }

    /// <summary>Lifetime in seconds (a range).</summary>
    public Vector2 Life { get; set; } = Vector2.One;

    /// <summary>Initial width (a range).</summary>
    public Vector2 StartSize { get; set; } = Vector2.One;

    /// <summary>The middle of <see cref="SpeedRange"/>. Setting it gives all new particles that speed.</summary>
    public float StartSpeed
    {
        get => (SpeedRange.X + SpeedRange.Y) / 2;
        set => SpeedRange = new(value);
    }

    public Vector2 SpeedRange { get; set; }

    /// <summary>Initial direction in degrees (a range): 0 is right, 90 is up.</summary>
    public Vector2 Spread { get; set; } = new(0, 360);

    /// <summary>In degrees. Particles that spin start at a random angle.</summary>
    public float StartRotation { get; set; }

    /// <summary>Rotation in degrees per second (a range), in a random direction.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Factors for the size, evenly distributed over the lifetime.</summary>
    public float[] Grow { get; set; } = [];

    /// <summary>Factors for the alpha, evenly distributed over the lifetime.</summary>
    public float[] Fade { get; set; } = [];

    /// <summary>Width and height of the area in which particles start.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Acceleration.</summary>
    public Vector3 Pull { get; set; }

    /// <summary>True unless it is paused, or the round is over and no particles are left.</summary>
    public bool IsPlaying => !paused && (running || particles.Count > 0);

    public int Count => particles.Count;

    public override Bounds Bounds
    {
        get
        {
            float radius = 0, growth = 1;
            foreach (float factor in Grow) growth = Math.Max(growth, factor);
            foreach (var particle in particles)
                radius = Math.Max(radius, particle.Position.Length() + particle.Size * growth);
            return new Bounds(default, new(2 * radius)).Transformed(Transform.LocalToWorld);
        }
    }

    private protected override bool IsEmpty => particles.Count == 0;

    /// <summary>Resumes after a pause, and restarts after the end.</summary>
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
        pendingCount = 0;
    }

    public void Pause() => paused = true;

    /// <summary>Stops emitting. Existing particles live on unless <paramref name="clear"/> is set.</summary>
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
            float size = particle.Size * Interpolate(Grow, share) * scale;
            var color = Color with { A = Color.A * Interpolate(Fade, share) };
            var center = Vector3.Transform(particle.Position, matrix);
            if (Trails) DrawTail(particle, center, size, color);

            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(particle.Angle + particle.Spin * particle.Age));
            var width = (right * cos + up * sin) * size;
            var height = (up * cos - right * sin) * (size * tallness);
            var quad = Painter.AllocateQuads(1, texture, Material, OwnValues);
            Vertex.Quad(quad, center - (width + height) / 2, width, height, uv, Vertex.Pack(color));
        }

        void DrawTail(in Particle particle, Vector3 head, float size, Color color)
        {
            var tail = Vector3.TransformNormal(particle.Velocity, matrix) * -Math.Min(TailDuration, particle.Age);
            var across = Vector3.Cross(forward, tail).Unit * (size / 2);
            var quad = Painter.AllocateQuads(1, texture, Material, OwnValues);
            Vertex.Quad(quad, head - across / 2, tail, across, uv, Vertex.Pack(color));

            uint faded = Vertex.Pack(color with { A = 0 });
            quad[2].Rgba = faded;
            quad[3].Rgba = faded;
        }
    }

    static float RandomIn(Vector2 range) => float.Lerp(range.X, range.Y, random.NextSingle());

    static float Interpolate(float[] factors, float share)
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
        pendingCount += Rate * seconds + (isRoundBeginning ? Burst : 0);
        for (; pendingCount >= 1; pendingCount--)
            if (Emitting && particles.Count < MaxParticles) particles.Add(CreateParticle());

        time += seconds;
        if (time >= Length)
        {
            running = Loop;
            time = 0;
        }
    }

    Particle CreateParticle()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(RandomIn(Spread)));
        float spin = RandomIn(Spin) * (random.Next(2) == 0 ? -1 : 1);
        return new()
        {
            Position = new(Area * new Vector2(RandomIn(new(-.5f, .5f)), RandomIn(new(-.5f, .5f))), 0),
            Velocity = new Vector3(cos, sin, 0) * RandomIn(SpeedRange),
            Life = Math.Max(RandomIn(Life), float.Epsilon),
            Size = RandomIn(StartSize),
            Angle = StartRotation + (spin == 0 ? 0 : RandomIn(new(0, 360))),
            Spin = spin,
        };
    }

    struct Particle
    {
        public Vector3 Position, Velocity;
        public float Age, Life, Size, Angle, Spin;
    }
}
