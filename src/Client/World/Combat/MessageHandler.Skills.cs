/*
 * Sends the role's casts, hits and skill upgrades to the server and shows what the server
 * announces. HandingSkillMessage splits the skill messages by stage: BeginStage records a cast in
 * mCastSkillDic and shows it through ShowCast unless it is the role's, which gets only the number.
 * EffectStage finds the cast by that number, hands misses and heals to ShowNumber and hits to
 * BeHit. The begin message therefore has to come first: without the record a hit has an empty
 * skill id and a heal has no caster.
 */
using Vela.Skill;

namespace Vela.Client;

/// <summary>A cast that the server has announced. Its effects refer to it by number.</summary>
/// <param name="StrIdent">The caster.</param>
/// <param name="Until">When its skill has done all that it does.</param>
public readonly record struct CastSkillInfo(long Uid, string SkillID, string StrIdent, double Until);

public static partial class MessageHandler // skills: what the role casts and hits, and what the server makes of it
{
    /// <summary>
    /// Listeners get one argument, the id of the skill as text.
    /// </summary>
    public static readonly UserDelegate OnSkillUnLock = new();

    /// <summary>
    /// By cast number. BeginStage fills it, EffectStage reads it; entries go through
    /// DelCastSkillInfo or when AddCastSkillInfo finds them out of date.
    /// </summary>
    static readonly DictionaryEx<long, CastSkillInfo> mCastSkillDic = new();

    // Requests

    /// <param name="aim">Its height is not told.</param>
    public static bool UseSkill(string skillId, Vector3 position, Vector3 aim)
    {
        var cast = ValueList.Get();
        cast.AddString(skillId);
        foreach (var number in (ReadOnlySpan<float>)[position.X, position.Y, position.Z, aim.X, aim.Z])
            cast.AddFloat(number);
        // A null object and a 0 close every request: the skill is aimed by the point alone, and
        // the order of the values is the message's format.
        cast.AddObject(ObjectID.zero);
        cast.AddInt32(0);
        var sent = GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL, cast);
        cast.Release();
        return sent;
    }

    /// <summary>Tells whom the role's skill has hit.</summary>
    /// <param name="castId">-1 when the server has not announced the cast yet.</param>
    public static bool AttackedCalulate(string skillId, long castId, int hitIndex, int hitType, int noRepelCount, ValueList noRepelList, int repelCount, ValueList repelList)
    {
        // Each count stands right before its own list. The counts come from the caller and aren't
        // compared with the lists, so both have to be passed in agreement.
        var hits = ValueList.Get();
        hits.AddString(skillId);
        hits.AddInt64(castId);
        hits.AddInt32(hitIndex);
        hits.AddInt32(hitType);
        hits.AddInt32(noRepelCount);
        hits.Copy(noRepelList);
        hits.AddInt32(repelCount);
        hits.Copy(repelList);
        var sent = GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL_BY_CLIENT, hits);
        hits.Release();
        return sent;
    }

    /// <summary>
    /// Shares its header with LogicSkillUpgradeMax; only the first value tells the server which of
    /// the two is meant.
    /// </summary>
    public static bool LogicSkillUpgrade(string skillId) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SKILL_UPGRADE, [(int)CustomSkillSetupMsg.C2S_ESKILL_UPGRADE_SKILL, skillId]);

    public static bool LogicSkillUpgradeMax(string skillId) =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SKILL_UPGRADE, [(int)CustomSkillSetupMsg.C2S_ESKILL_UPGRADE_MULTI, skillId]);

    /// <param name="mode">An <see cref="EPassiveSkillUpgradeType"/>.</param>
    public static bool LogicPassiveSkillUpgrade(int id, int mode) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PASSIVE_SKILL_UPGRADE, [id, mode]);
    public static bool LogicPassiveSkillUpgradeWithItem(int id) => LogicPassiveSkillUpgrade(id, (int)EPassiveSkillUpgradeType.ROLE_PU_USE_ITEMS);
    public static bool LogicResetPassiveSkill(string skillId) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RESET_PASSIVE_SKILL, []);

    // Casts

    /// <summary>Nobody tells the end of casts by others: those whose time is over go.</summary>
    public static bool AddCastSkillInfo(CastSkillInfo info)
    {
        // A number that is known keeps its first record, and nothing is cleared away in that call.
        if (mCastSkillDic.ContainsKey(info.Uid))
            return false;
        // Looks only at the front of mList and stops at the first cast that still runs. With Until
        // 20 in front of 12, at time 15 both stay; at 21 both go.
        while (mCastSkillDic.mList is [var first, ..] && mCastSkillDic[first].Until < Clock.Time)
            mCastSkillDic.Remove(first);
        mCastSkillDic.Add(info.Uid, info);
        return true;
    }

    /// <summary>
    /// Doesn't look at Until: a cast whose time is over is still found until it is removed.
    /// </summary>
    public static CastSkillInfo? GetCastSkill(long uid) => mCastSkillDic.TryGetValue(uid, out var info) ? info : null;
    public static bool DelCastSkillInfo(long uid) => mCastSkillDic.Remove(uid);

    /// <summary>Shows a skill on an object.</summary>
    public static void CastSkill(CGameObject? o, string skillId, Vector3 pos, Vector3 dir) => o?.PlaySkill(skillId, pos, dir);

    // What the server tells

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SKILL)]
    static void HandingSkillMessage(int id, ValueList args, object? context)
    {
        // An exception ends the handling of this message only and is logged here instead of
        // reaching the caller.
        try
        {
            switch ((ESkillStageType)args.GetInt32(0, 0))
            {
                case ESkillStageType.SKILL_STAGE_TYPE_BEGIN:
                    BeginStage(args);
                    break;
                case ESkillStageType.SKILL_STAGE_TYPE_EFFECT:
                    EffectStage(args);
                    break;
            }
        }
        catch (Exception e)
        {
            LogHelper.Error("HandingSkillMessage:" + e);
        }
    }

    static void BeginStage(ValueList args)
    {
        // Argument 1 is the kind of target, 2 the cast's number, 3 the skill, 4 the caster; from 5
        // on the meaning depends on the kind. Without a caster nothing is recorded.
        var caster = args.GetObject(4, ObjectID.zero);
        if (caster.IsNull)
            return;
        const float lastBlows = 5; // some come late
        var skill = args.GetString(3, "");
        var data = Instance.Get<DSkillControl>()!.GetSkillData(skill);
        // The longer of effect and animation counts, plus the margin: at time 100, with 2 and 3
        // seconds, the cast is kept until 108. Without skill data it is 105.
        var cast = new CastSkillInfo(Uid: args.GetInt64(2, 0), skill, caster.ToString(), Clock.Time + lastBlows + (data == null ? 0 : Math.Max(data.skillLifeTime, data.animLengh)));
        AddCastSkillInfo(cast);
        if (ObjectManager.FindObject(cast.StrIdent) is CRoleObject role)
        {
            // It plays already: from now on its hits bear the number.
            var skills = Instance.Get<DSkillControl>()!;
            // Without a running worker the number isn't attached, but the role's skill still isn't
            // played a second time.
            if (skills.GetFrameEventWorker(cast.SkillID, role.mstrIdent) is { } worker)
                skills.AddSkillUID(cast.Uid, worker);
            return;
        }
        ShowCast(cast, (ESkillStageTargetType)args.GetInt32(1, 0), args);
    }

    /// <summary>Turns the caster and shows the skill.</summary>
    static void ShowCast(CastSkillInfo cast, ESkillStageTargetType type, ValueList args)
    {
        const int first = 5;
        if (ObjectManager.FindObject(cast.StrIdent) is not { mDynamicUnit: { } body } caster)
            return;
        // Stays the caster's own position unless the message names a point; the caster isn't moved
        // there.
        var place = caster.Position;
        switch (type)
        {
            case ESkillStageTargetType.SKILL_STAGE_TARGET_TYPE_NONE:
                body.RotaionY(args.GetFloat(first, 0), immediately: true);
                break;
            case ESkillStageTargetType.SKILL_STAGE_TARGET_TYPE_TARGET:
                var targetId = args.GetObject(first, ObjectID.zero);
                // Without a target the angle behind its id is used. With an id that no object has,
                // the caster doesn't turn and the skill goes the way it faces.
                if (targetId.IsNull)
                    Turn(args.GetFloat(first + 1, 0));
                else if (ObjectManager.FindObject(targetId.ToString()) is { } target)
                {
                    // The target's height is replaced by the caster's, so the body turns without
                    // tilting; the direction of the skill below keeps the difference in height.
                    body.LookAt(target.Position with { Y = caster.Position.Y });
                    // A zero vector can't be normalized. When both stand on the same spot, the
                    // skill is played straight ahead below.
                    if (target.Position - caster.Position is var way && way != Vector3.Zero)
                    {
                        caster.PlaySkill(cast.SkillID, place, Vector3.Normalize(way));
                        return;
                    }
                }
                break;
            case ESkillStageTargetType.SKILL_STAGE_TARGET_TYPE_POSITION:
                place = UnpackPosition(args.GetInt32(first, 0));
                Turn(args.GetFloat(first + 1, 0));
                break;
            default:
                LogHelper.InfoFormat("{0} no define type", type);
                return;
        }
        // Forward is read only now, after the cases above have turned the body.
        caster.PlaySkill(cast.SkillID, place, caster.Forward);

        void Turn(float angle)
        {
            const float same = .01f;
            if (!MathUtils.FloatEquals(angle, body.Yaw, same))
                body.RotaionY(angle, immediately: true);
        }
    }

    /// <summary>x in the upper half, z in the lower, both in tenths.</summary>
    internal static Vector3 UnpackPosition(int packed)
    {
        // Both halves are signed: >> keeps the sign of the upper one, the cast to short restores
        // that of the lower. 0x007BFFCE gives x = 123 / 10 = 12.3 and z = -50 / 10 = -5. Without a
        // scene the height is 0.
        var place = new Vector3((packed >> 16) / 10f, 0, (short)packed / 10f);
        return place with { Y = GameSceneManager.scene?.SampleHeight(place, interpolation: true) ?? 0 };
    }

    static void EffectStage(ValueList args)
    {
        var packed = args.GetInt32(1, 0);
        // The top byte is the moment, the next one the signed kind of effect, and the lower 16
        // bits aren't read here. 0x02FF0005 gives moment 2 and effect -1. The shift is unsigned,
        // so the moment lies between 0 and 255.
        var when = (ESkillEventType)(packed >>> 24);
        if (when is not (ESkillEventType.SKILL_AFTER_PREPARE or ESkillEventType.SKILL_HIT_DAMAGE or ESkillEventType.SKILL_AFTER_HIT))
        {
            LogHelper.InfoFormat("{0} no define type", when);
            return;
        }
        var cast = GetCastSkill(args.GetInt64(2, 0));
        var target = ObjectManager.FindObject(args.GetObject(3, ObjectID.zero).ToString());
        var effect = (ESkillStageEffectType)(sbyte)(packed >> 16);
        switch (effect)
        {
            case ESkillStageEffectType.eSkillStageEffectType_Miss:
                // A miss has the attacker in argument 4, where a heal or a hit has the amount; a
                // hit has its attacker in 5.
                ShowNumber(Find(args.GetObject(4, ObjectID.zero)), target, "0", EHIT_TYPE.HIT_TYPE_MISS);
                break;
            case ESkillStageEffectType.eSkillStageEffectType_AddHP:
                // The message doesn't name the healer, so he is taken from the recorded cast. If
                // that is gone, only heals on the role are still shown.
                ShowNumber(cast is { StrIdent: var caster } ? ObjectManager.FindObject(caster) : null, target, args.GetInt32(4, 0).ToString(), EHIT_TYPE.HIT_TYPE_ADDHP);
                break;
            case >= ESkillStageEffectType.eSkillStageEffectType_DecHP and < ESkillStageEffectType.eSkillStageEffectType_Max:
                BeHit(effect, args, cast?.SkillID ?? "", Find(args.GetObject(5, ObjectID.zero)), target);
                break;
        }
    }

    static CGameObject? Find(ObjectID id) => id.IsNull ? null : ObjectManager.FindObject(id.ToString());

    /// <summary>
    /// Needs both objects: if either isn't found, the hit is neither played, counted nor shown.
    /// </summary>
    static void BeHit(ESkillStageEffectType effect, ValueList args, string skillId, CGameObject? attacker, CGameObject? target)
    {
        if (attacker is null || target is null)
            return;
        // The role's critical hits get a mark without text in addition to the number below.
        if (effect == ESkillStageEffectType.eSkillStageEffectType_Crit && attacker is CRoleObject)
            ShowNumber(attacker, target, "", EHIT_TYPE.HIT_TYPE_CRIT_FLAG);
        target.OnHit((uint)args.GetInt32(6, 0), args.GetInt32(7, 0), skillId, attacker);
        if (attacker is not CNpcObject && target is not CNpcObject)
            CNpcObject.CheerAt(target);
        // Counts only if the attacker is the role itself and counting was begun; damage by its
        // pets is left out.
        DPSHitCount(args.GetObject(5, ObjectID.zero), args.GetInt32(4, 0));
        // The special kinds come before the question of the pet, so a pet's critical hit looks
        // like any other and only its plain hits get the partner's kind.
        ShowNumber(attacker, target, args.GetInt32(4, 0).ToString(), effect switch
        {
            ESkillStageEffectType.eSkillStageEffectType_Crit => EHIT_TYPE.HIT_TYPE_CRIT,
            ESkillStageEffectType.eSkillStageEffectType_Penetrate => EHIT_TYPE.HIT_TYPE_PENETRATE,
            ESkillStageEffectType.eSkillStageEffectType_Block => EHIT_TYPE.HIT_TYPE_BLOCK,
            ESkillStageEffectType.eSkillStageEffectType_Fatal => EHIT_TYPE.HIT_TYPE_FATAL,
            _ => CNpcObject.bObjIsPet(attacker) ? EHIT_TYPE.PARTNER_TYPE_DECHP : EHIT_TYPE.HIT_TYPE_DECHP,
        });
    }

    /// <summary>The player sees numbers of what the role does and suffers.</summary>
    static void ShowNumber(CGameObject? attacker, CGameObject? target, string text, EHIT_TYPE kind)
    {
        const int monster = 1;
        if (target is null)
            return;
        // Happens before the check below, so a monster also turns to other players whose numbers
        // aren't shown.
        if (target is CNpcObject { mCantRotate: false, mNpcInfo: { NpcType: monster, sScript: not "BuildingNpc" } } && attacker is CRoleObject or CPlayerObject)
            target.mDynamicUnit?.LookAt(attacker.Position);
        if (attacker is CRoleObject || CNpcObject.bIsPetAndOfRole(attacker) || target is CRoleObject)
            target.DisplayInfo(text, (int)kind, false, false);
    }

    /// <summary>
    /// Handles unlocked skills as well as the reset. Other kinds of this message are passed over
    /// without a log entry.
    /// </summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SKILL_UPGRADE)]
    static void OnMsgResetPassiveSkill(int id, ValueList args, object? context)
    {
        switch ((CustomSkillSetupMsg)args.GetInt32(0, 0))
        {
            case CustomSkillSetupMsg.ESKILL_SETUP_SKILL_UNLOCKED:
                UnLockSkill(args, 1);
                break;
            case CustomSkillSetupMsg.ESKILL_PASSIVE_SKILL_RESET_SUC:
                ObjectManager.mRole?.passiveSkillRecordData.resetPassiveSkill.ExecuteCalls(null);
                break;
        }
    }

    /// <summary>
    /// The index says where the skill's id stands, as the message's first value is its kind.
    /// </summary>
    public static void UnLockSkill(ValueList args, int index) => OnSkillUnLock.ExecuteCalls([args.GetString(index, "")]);
}
