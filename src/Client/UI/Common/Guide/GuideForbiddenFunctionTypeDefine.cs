/*
 * Gives parts of the game separate bits, so that several fit in one int: the land UI and the
 * camera together are 2 | 4 = 6.
 */
namespace Guide;

public static class GuideForbiddenFunctionTypeDefine
{
    public const int GUIDE_FORBIDDEN_NONE = 0;
    public const int GUIDE_FORBIDDEN_SHOW_LAND_UI = 1 << 1;
    public const int GUIDE_FORBIDDEN_CAMERA = 1 << 2;
    public const int GUIDE_FORBIDDEN_SHOW_CITY_TOP_UI = 1 << 3;
    public const int GUIDE_FORBIDDEN_SHOW_CITY_INFO = 1 << 4;
    public const int GUIDE_FORBIDDEN_RECRUIT = 1 << 5;
    public const int GUIDE_FORBIDDEN_SHOW_GOTO_WORLD = 1 << 6;
    public const int GUIDE_FORBIDDEN_OFFICE_QUEUE = 1 << 7;
}
