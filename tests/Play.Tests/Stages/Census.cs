namespace Testing;

/// <summary>The numbers that would grow with a leak.</summary>
sealed record Census(int Objects, int Timers, int Callbacks)
{
    public static Census Take() => new(Size(Dizi.GameInstance.SpriteRoot) + Size(Dizi.GameInstance.TerrainPhanlanxBGRootTran.SceneObject),
        NTimer.Count, FrameUpdateMgr.HandlerCount);

    public static long Memory() => GC.GetTotalMemory(forceFullCollection: true);

    static int Size(SceneObject root) => 1 + root.Children.Sum(Size);
}
