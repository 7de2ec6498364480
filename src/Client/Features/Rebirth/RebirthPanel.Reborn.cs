namespace Vela.Client;

public sealed partial class RebirthPanel // being reborn
{
    const int RebornEffect = 34038;

    /// <summary>Leaves the tasks that are left to others, for gold.</summary>
    public static void OnLogicRebirth() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REBIRTH, [0]);

    /// <summary>It comes while the role still has its old name.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_REBIRTH)]
    static void OnMsgRebirth(int nid, ValueList args, object? context)
    {
        if (args.GetInt32(0, -1) != 0)
            return;
        OpenCommonShow();
        SystemText.ShowEffectByID(RebornEffect, 0, 0);
    }

    /// <summary>Presents the rebirth that comes next.</summary>
    public static void OpenCommonShow()
    {
        if (Role is not { } role || RebirthMainData.GetTpl(role.RebirthLevel + 1) is not { } row)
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
