namespace Vela.Client;

public sealed partial class RebirthPanel // being reborn
{
    const int RebornEffect = 34038;

    /// <summary>Leaves the tasks that are left to others, for gold.</summary>
    public static void OnLogicRebirth() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REBIRTH, [0]);

    /// <summary>It comes while the role still has its old name, or with other servers after that.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_REBIRTH)]
    static void OnMsgRebirth(int nid, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) != 0)
            return;
        OpenCommonShow(ObjectManager.mRole?.TakeRebirth() ?? 0);
        SystemText.ShowEffectByID(RebornEffect, 0, 0);
    }

    /// <summary>Presents a rebirth.</summary>
    static void OpenCommonShow(int number)
    {
        if (Role is not { } role || RebirthMainData.GetTpl(number) is not { } row)
            return;
        var (hair, cloth, weapon) = row.LooksFor(role.job);
        var (part, look) = cloth != 0 ? (FashionType.FASHION_TYPE_CLOTH, cloth) : weapon != 0 ? (FashionType.FASHION_TYPE_WEAPON, weapon) : (FashionType.FASHION_TYPE_HAIR, hair);
        CommonShowPanel.Show(new()
        {
            hairID = hair, clothID = cloth, weaponID = weapon, falunID = (ushort)row.ShowID,
            skillIDs = [.. row.SkillsFor(role.job)],
            strName = Local("Rebirth5"),
            strBtnName = Local("573"),
            time = 10,
            dicPorps = Pack(row.FullPack)?.GetPropsListWithoutZero(),
            clickAction = () =>
            {
                if (look != 0 && !CommonShowPanel.IsTimeOver)
                    UIManager.CreatePanel<FashionPanel>(true, [part, (short)look]);
            },
        });
    }
}

public partial class CRoleObject // its rebirths
{
    /// <summary>Those that it had when it came, and those that were presented since.</summary>
    int _knownRebirths;

    partial void NoteRebirths() => _knownRebirths = RebirthLevel;

    /// <summary>Which one the server tells of: the role may have its new job already.</summary>
    internal int TakeRebirth() => _knownRebirths = RebirthLevel > _knownRebirths ? RebirthLevel : RebirthLevel + 1;
}
