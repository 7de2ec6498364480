namespace Vela.Client;

public partial class CRoleObject // whom it may attack
{
    const int FirstModeText = 376;

    /// <summary>Asks the server for another way of treating players. False where the scene doesn't leave it to them.</summary>
    public bool SwitchPKMode(PkT mode)
    {
        if (!GameSceneManager.CanSwitchPKMode())
            return false;
        AskForMode(mode);
        return true;
    }

    /// <summary>The usual way of the scene.</summary>
    public void SwitchDefaultPKMode() => AskForMode((PkT)GameSceneManager.GetSceneDefualtPKMode());

    void AskForMode(PkT mode)
    {
        if (mode == PkT.PT_GUILD && mstrGuildName.Length == 0)
            mode = PkT.PT_KILL_ALL;
        if ((int)mode == pkModel)
            return;
        PKModeTip(mode);
        MessageHandler.OnLogicChangePKMode((int)mode);
    }

    public static void PKModeTip(PkT mode)
    {
        if (!GameSceneManager.bInCrossScene() && mode is >= PkT.PT_PEACE and < PkT.PT_MAX_NUM)
            SystemText.ShowNoneSystemText((FirstModeText + (int)mode).ToString(), 2);
    }

    /// <summary>A beast is struck back. Whoever else strikes a peaceful role counts as a criminal to it, but for a duel.</summary>
    protected override void DefendItself(CGameObject? attacker)
    {
        if (attacker is not null)
        {
            Locks.Face(this, attacker);
            StrikeBackSoon(attacker);
        }
        if (!IsDead && pkModel == (int)PkT.PT_PEACE && attacker is CPlayerObject && !CampManager.IsDuel(this, attacker) && CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_PUBLIC_SCENE &&
            CheckFuncActivity(AFMFunction.AFM_CAN_PK, showTip: false))
            SwitchPKMode(PkT.PT_ATT_CRIME);
    }
}

public static partial class MessageHandler
{
    /// <param name="mode">A <see cref="PkT"/>.</param>
    public static void OnLogicChangePKMode(int mode)
    {
        const int change = 0;
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PK_MODEL, [change, mode]);
    }
}

/// <summary>How a player treated others in each scene.</summary>
public readonly record struct ScenePkMode(RecordItem Values) : IRecordItem
{
    public int sceneId => Values.GetInt32(column: 0, missing: 0);
    public int pkMode => Values.GetInt32(column: 1, missing: 0);
}

public sealed class ScenePKModeRecordData() : RecordData<int, ScenePkMode>(columns: 2, static values => new(values));

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.ScenePkMode)]
    public ScenePKModeRecordData scenePKModeRecordData { get; } = new();
}
