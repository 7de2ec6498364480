namespace Vela.Client;

public partial class CNpcObject // what it says, and what it offers to a role that comes near
{
    const float NearRole = 5;
    const int SpecialLines = 3;

    CNpcTalk? cNpcTalk;

    /// <summary>How a pet looks.</summary>
    public int servantAvatarID { get; private set; }

    void ShowNearRole(NpcTpl info)
    {
        if (info.sScript == "GuildBossNpc")
            SpecialCullingManager.AddeSpecStaticUnit(GameConfigManager.GetIntVal("BossRankRangeNpc"));
        if (ObjectManager.mRole is { } role)
        {
            if (info.sButtonName.Length > 0)
            {
                var (scene, button) = (GameSceneManager.sceneID, info.sButtonName);
                if (!bAltarNpc(this) && !bShowStreetNpc(this) && button.Split(',') is [var number, var name, ..])
                    (scene, button) = (TemplateUtilTools.IntParse(number), name);
                role.AddNpcChecks(info.ID, Position, button, scene, mstrIdent, NearRole, bKidnapperNpc(this));
            }
            if (info.InteractType != 0)
                role.AddNpcDialogChecks(info.ID, Position, PlayerMainPanel.DialogIcon, GameSceneManager.sceneID, "", NearRole, false);
        }
        if (TemplateManager.GetTemplateData<NpcTalkData>()?.HasTemplate(info.ID) == true)
            (cNpcTalk = new(this)).StartTalk(mstrIdent);
    }

    void OnPropIsTalkChange()
    {
        if (ReadInt("IsTalk") is not 0 and var line)
            cNpcTalk?.ShowTalk(line % SpecialLines);
    }

    /// <summary>Each kind of pet has its own lines.</summary>
    void OnPropServantAvatarChange()
    {
        servantAvatarID = ReadInt("ServantAvatar");
        cNpcTalk?.StopTalk(this);
        if (bIsPetAndOfRole(this) && TemplateManager.GetTemplateData<NpcTalkData>()?.HasTemplate(servantAvatarID) == true)
            (cNpcTalk ??= new(this)).StartTalk(mstrIdent);
    }

    public override void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        if (mNpcInfo is { } info)
        {
            // The client's own figure stays where it is, and so does what it offers.
            if (ObjectManager.mRole is { } role && !(info.sScript == "FunctionNpc" && IsContainTaskNpc(info.ID)))
            {
                role.RemoveNpc(info.ID, mstrIdent);
                role.RemoveNpcDialog(info.ID, mstrIdent);
            }
            ObjectManager.mRole?.ClearSelectedNpc(this);
            if (info.sScript == "GuildBossNpc")
                SpecialCullingManager.DelSpecStaticUnit(GameConfigManager.GetIntVal("BossRankRangeNpc"));
            cNpcTalk?.StopTalk(this);
        }
        base.OnRemoveObjectBefore(bImmediatelyDelete);
    }
}
