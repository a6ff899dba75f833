namespace UI;

/// <summary>An image with a second picture for when it is disabled.</summary>
public class StatefulImage : SkelnImage
{
    public Picture? normalSprite, disableSprite;

    public void ChangeSprite(bool useNormal) => Picture = useNormal ? normalSprite : disableSprite;
}
