using Vela.GameResource;

namespace Vela.Client;

/// <summary>
/// Content for roles of higher levels comes in packages of its own. Each is for the roles above the level before it.
/// </summary>
public sealed partial class DLCManager : Script
{
    protected override void Created() => sceneObject.KeepAcrossScenes();

    protected override void Quit() => StopDlcTrace();

    /// <summary>Whether the content for all levels is on the device.</summary>
    public static bool IsClientDLCCompleted
    {
        get
        {
            if (Config.assetLoadFrom != ResourceLoadFrom.Bundle)
                return true;
            foreach (var level in Config.packageInfo.dlcLevels)
                if (level > Config.packageInfo.dlc && !HasPackage(level))
                    return false;
            return true;
        }
    }

    /// <summary>The game came without some of its content, and this device has fetched it.</summary>
    public static bool HasDownloadedAll => Config.packageInfo.dlcLevels.Any(static level => level > Config.packageInfo.dlc) && IsClientDLCCompleted;

    /// <summary>Whether a role of this level finds all its content; below 0 the player's own is meant.</summary>
    public static bool CanRoleContinueGame(int roleLv)
    {
        if (roleLv < 0)
            roleLv = GetRoleLevel;
        if (Config.assetLoadFrom != ResourceLoadFrom.Bundle)
            return Config.repairDLCLevels.Count == 0 || roleLv < Config.GetCurRepairDLCLevel();
        var levels = Config.packageInfo.dlcLevels;
        for (var i = 1; i < levels.Length; i++)
            if (levels[i - 1] < roleLv && levels[i] > Config.packageInfo.dlc && !HasPackage(levels[i]))
                return false;
        return true;
    }

    /// <summary>The place comes with content that this device hasn't fetched yet.</summary>
    internal static bool IsOnItsWay(int scene) => SceneData.GetTpl(scene) is { } row && !CanRoleContinueGame(row.LowLevel);

    public static int GetRoleLevel
    {
        get
        {
            var level = 0;
            ObjectManager.mRole?.mDataObject?.QueryPropInt("Level", ref level);
            return level;
        }
    }
}
