namespace Dizi;

/// <summary>Positions of the battlefield and its camera. The camera's positions are relative to its rig.</summary>
public sealed class GamePlayConfig : DataAsset
{
    /// <summary>Transforms from the battlefield's own space to world space.</summary>
    public Matrix4x4 sceneMatrix = Matrix4x4.Identity;

    /// <summary>Position of the camera at the start of a fight, for ascending ranges of stages.</summary>
    public LevelCameraData[] levelCameraDefaultDatas = [];

    public Vector3 cameraDefaultEuler = new(45, 45, 0);

    /// <summary>Position while the bag is open, for the whole board and for its inner part. A wide screen calculates its own.</summary>
    public Vector3 cameraFormationPos = new(2.4f, 3, 7.81f), cameraFormationPos5X5 = new(6.48f, -1.19f, 7.81f);

    /// <summary>Angles while the bag is open. On a wide screen, the view may be steeper.</summary>
    public Vector3 cameraFormationEuler = new(85, 90, 0), cameraFormationEuler5X5 = new(90, 90, 0);

    /// <summary>Unused.</summary>
    public Vector3 soldierFormationBagEuler = new(85, 90, 0);

    /// <summary>How far the camera may be dragged: left, forward, right, back.</summary>
    public Vector4 cameraDragScreenBorder = new(-8, 8, 10, -4);

    public Vector3 spawnFlagInitPos = new(4.5f, .55f, -3);
    public int soundPlayingMaxInstances = 2;

    /// <summary>The point of the world from which the battle area is measured.</summary>
    public Vector3 battleAreaPos = new(-4992, 0, -1398);

    /// <summary>Minimum and maximum x, and minimum and maximum z, relative to <see cref="battleAreaPos"/>.</summary>
    public Vector4 battleAreaRange = new(-18, 18, -12, 12);

    public Rect BattleArea => new(
        battleAreaPos.X + battleAreaRange.X, battleAreaPos.Z + battleAreaRange.Z,
        battleAreaRange.Y - battleAreaRange.X, battleAreaRange.W - battleAreaRange.Z);

    /// <summary>Sets the defaults here, since the entries in the file are added to the list instead of replacing its contents.</summary>
    protected override void OnLoaded()
    {
        if (levelCameraDefaultDatas is not []) return;

        levelCameraDefaultDatas =
        [
            new() { levelUpper = 20, pos = new(7.47f, -3, 1.6f) },
            new() { levelUpper = 30, pos = new(6.32f, -2, .6f) },
            new() { levelUpper = int.MaxValue, pos = new(6.32f, -1, .6f) },
        ];
    }
}

public sealed class LevelCameraData
{
    /// <summary>The first stage after this range.</summary>
    public int levelUpper;

    public Vector3 pos;
}
