/*
 * Shows level-up effects and treasure chests, and logs skill hits that the server rejects. Objects
 * come as IDs that FindShown looks up among those the client has; one it can't find is passed over
 * without an error. Chest news goes to the screen and the chat alike, while a rejected hit only
 * leaves lines in the log.
 */
namespace Vela.Client;

public static partial class ServerCustom // what the server has happen in the scene
{
    /// <summary>
    /// A missing ID is looked up as ObjectID.zero. Callers must expect null.
    /// </summary>
    static CGameObject? FindShown(ValueList args, int index) => ObjectManager.FindObject(args.GetObject(index, ObjectID.zero).ToString());

    /// <summary>An effect by its name. Of all that the server knows, the client shows the one for a new level.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_EFFECT)]
    static void on_server_effect(int id, ValueList args, object? context)
    {
        const int levelUp = 32405;
        if (args.GetString(1, "") == "Level_Up" && FindShown(args, 0)?.mFBX.Alive() is { } model)
            Instance.Get<DEffectControl>()!.CreateEffect(levelUp, model, Vector3.Zero, hasWeight: true, null);
    }

    /// <summary>Treasure chests: they appear, somebody finds one, one is opened.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SCENES_BOX)]
    static void OnSceneBoxesReceived(int id, ValueList args, object? context)
    {
        // The state decides the layout: a find brings name and scene, an appearance the scene, an
        // opening the chest's ID.
        const int found = 0, appeared = 1, opened = 2;
        switch (args.GetInt32(0, 0))
        {
            case found:
                TellOfChests(100007, [args.GetWideStr(1, ""), SceneName(args.GetInt32(2, 0))]);
                break;
            case appeared:
                TellOfChests(100006, [SceneName(args.GetInt32(1, 0))]);
                break;
            case opened when FindShown(args, 1) is CNpcObject chest:
                chest.mFBX.Alive()?.SetActive(false);
                // The effect is placed at the chest's position, not on its model, which has just
                // been switched off. An ID of 7 reads the setting BoxEfeect7.
                if (chest.mNpcInfo is { } info)
                    Instance.Get<DEffectControl>()!.CreateEffect(GameConfigManager.GetIntVal($"BoxEfeect{info.ID}"), chest.Position, hasWeight: true, null);
                break;
        }
    }

    static string SceneName(int scene) => GetString(scene, StringType.SceneName);

    /// <summary>
    /// One number serves two texts: 100007 is the system text and also the key SysInfo100007 for
    /// the chat.
    /// </summary>
    static void TellOfChests(int message, Args values)
    {
        SystemText.ShowNoneSystemText(message, values);
        ChatModule.SendToChannelBySystem(ChatType.System, Local($"SysInfo{message}", values), bPMP: true);
    }

    /// <summary>The server doesn't believe that a skill has hit: the log gets where both sides saw everybody.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SKILL_HIT_FAILED)]
    static void on_skillHitFailed(int id, ValueList args, object? context)
    {
        // Two texts and a number come first, then the role's x and z, then the count. From 6 on,
        // each target has its ID, kind, x and z.
        const int first = 6, valuesOfEach = 4;
        if (ObjectManager.mRole is not { } role)
            return;
        var report = $"SkillCaseError::{args.GetWideStr(0, "")} {args.GetWideStr(1, "")} {args.GetInt32(2, 0)}";
        var rolePlace = Place(args, 3);
        // Trusts the count only as far as whole groups are there: 16 arguments hold (16 - 6) / 4 =
        // 2 targets, even if 5 are announced.
        var count = Math.Min(args.GetInt32(5, 0), (args.GetCount() - first) / valuesOfEach);
        for (var at = first; at < first + count * valuesOfEach; at += valuesOfEach)
        {
            if (FindShown(args, at) is not { } target)
                continue;
            var targetPlace = Place(args, at + 2);
            LogHelper.Info($"{report} role {role.Position} server {rolePlace} goes to {role.mDestPos}, target {target.Position} goes to {target.mDestPos}, " +
                $"apart {MathUtils.Distance2D(role.Position, target.Position)} then {MathUtils.Distance2D(role.mDestPos, target.mDestPos)}, " +
                $"target server {targetPlace} apart {MathUtils.Distance2D(role.mDestPos, targetPlace)} kind {args.GetInt32(at + 1, 0)}");
        }
    }

    /// <summary>
    /// Takes two arguments, x and z; the height is left at 0.
    /// </summary>
    static Vector3 Place(ValueList args, int index) => new(args.GetFloat(index, 0), 0, args.GetFloat(index + 1, 0));
}
