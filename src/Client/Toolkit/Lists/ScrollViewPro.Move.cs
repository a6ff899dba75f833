namespace Skeln.UI;

public sealed partial class ScrollViewPro
{
    enum MoveKind
    {
        Glide,

        /// <summary>A glide that brakes as soon as it is beyond an end.</summary>
        Fling,

        /// <summary>Goes on with the speed of the fling, which runs down to 0.</summary>
        Brake,
    }

    /// <summary>One move of the list, from its begin until it stands again.</summary>
    record struct Move(MoveKind Kind, float Seconds, Method Method)
    {
        /// <summary>The angles between which it glides.</summary>
        public float From, To;

        /// <summary>With which it begins to brake, in degrees a second.</summary>
        public float Speed;

        public float Passed;

        /// <summary>Called at its end.</summary>
        public Action? Then;

        /// <summary>It is to call <see cref="onStopMove"/>.</summary>
        public bool ReportsStop;

        /// <summary>It has called that ahead of its end.</summary>
        public bool HasReported;

        public readonly bool IsOver => Passed >= Seconds;
        public readonly float Progress => IsOver ? 1 : Eased(Method, Passed / Seconds);

        /// <summary>The angle of the list after this frame.</summary>
        public readonly float Next(float angle, float deltaTime) => Kind == MoveKind.Brake
            ? angle + float.Lerp(Speed, 0, Progress) * deltaTime
            : float.Lerp(From, To, Progress);
    }
}
