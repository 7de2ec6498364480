/*
 * Names two tabs, Area as 0 and Map as 1.
 */
namespace Vela.Client;

public static class MapDefine
{
    public enum MapTab { Area, Map }
}
