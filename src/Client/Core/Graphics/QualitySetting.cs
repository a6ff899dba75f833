/*
 * Reading the quality on creation applies the stored tier if none is active yet; the field then
 * mirrors the clamped result.
 */
namespace Skeln;

public sealed class QualitySetting : Component
{
    public GameQuality.RenderQuality m_RenderQuality = GameQuality.RenderQuality.HighQuality;

    public void SetQuality(int quality)
    {
        GameQuality.SetQuality(quality);
        m_RenderQuality = (GameQuality.RenderQuality)GameQuality.Quality;
    }

    protected override void OnCreate() => SetQuality(GameQuality.Quality);
}
