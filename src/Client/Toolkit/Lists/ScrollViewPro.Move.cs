namespace Skeln.UI;

public sealed partial class ScrollViewPro
{
    enum MoveKind
    {
        Glide,

        /// <summary>A glide that brakes as soon as it is beyond an end.</summary>
        Fling,

        /// <summary>Continues at the speed of the fling, which drops to 0.</summary>
        Brake,
    }

    /// <summary>A movement of the list.</summary>
    record struct Move(MoveKind Kind, float Seconds, Method Method)
    {
        /// <summary>Angles at which the movement starts and ends.</summary>
        public float From, To;

        /// <summary>Speed at which braking starts, in degrees per second.</summary>
        public float Speed;

        public float Elapsed;

        /// <summary>Called at its end, unless another movement has started by then.</summary>
        public Action? Then;

        /// <summary>Whether to call <see cref="onStopMove"/>.</summary>
        public bool ReportsStop;

        /// <summary>Whether that has already been called, before the end.</summary>
        public bool HasReported;

        public readonly bool IsOver => Elapsed >= Seconds;
        public readonly float Progress => IsOver ? 1 : GetEased(Method, Elapsed / Seconds);

        /// <summary>The angle of the list after this frame.</summary>
        public readonly float Next(float angle, float deltaTime) => Kind == MoveKind.Brake
            ? angle + float.Lerp(Speed, 0, Progress) * deltaTime
            : float.Lerp(From, To, Progress);
    }
}
