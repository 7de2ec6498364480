/*
 * Lists the families of texts and derives the beginnings of their row keys from the names of the
 * members. Find indexes StringValue with a family's number and puts the key behind the result:
 * CommonLocal is 0, so "Day" becomes "CommonLocalDay". This works only while the members count up
 * from 0 without gaps and Null stays last.
 */
namespace Vela.Client;

public static partial class TextManager
{
    /// <summary>Families of texts. The name of a family begins the keys of its rows; tables hold the numbers.</summary>
    public enum StringType
    {
        /// <summary>
        /// Numbers follow from the order here: CommonLocal is 0, JobName 1. A member put in or
        /// taken out shifts all those after it, away from the numbers in tables; a renamed one no
        /// longer finds its rows.
        /// </summary>
        CommonLocal, JobName, ItemName, ItemDec, ItemDec2, ItemType, TaskName, TaskDecs, TaskDecc, DialogName, TeamName, TeamSubName, JewelName,
        JewelDec, EquipName, EquipDec, Position, EquipPart, SkillName, SkillDecs, SkillDecc, SkillUnlockConditon, PassiveSkillName, PassiveSkillDec,
        PassiveSkillUnlock, RideName, RideDec, WingName, WingDec, JadeName, JadeDec, PetName, PetDec, PetCharacter, PetBlood, PetCategory, PetLean,
        PetSpecies, PetAptitude, MailName, MailDec, NpcName, NpcDesc, CrossNpcDesc, SceneName, BuffName, BuffDecs, Escort, EscortState, GuildPosition,
        GuildActivityName, GuildActivityDec, GuildBuildName, HeroComposeTitle, CGNpcTitle, CGNpcName, CGNpcHistory, Day, Question, BattleTip,
        FashionName, FashionDec, FashionLimit, BuffState, RewardName, PreTaskName, PreTaskDesc, AchieveName, AchieveDec, AchieveMainTypeName,
        AchieveSubTypeName, AchievePointAwardDec, ComposeTab, Compose, EquipCompose, EquipSecondCompose, EquipThirdCompose, TitleName, TitleDec,
        PetTravelMap, FuncName, FuncDes, FuncPreviewLocal, GetWay, Hell, ChannelName, TeamLimit, EventRule, EventLevel, PromoteName, PromoteSubDesc,
        PromoteSubName, CommonTips, TeamDesc, Examination, Guide, NpcDialog, BuildDec, NpcInteract, LuckyDraw, PetSkillType, GodWeaponName,
        GodWeaponDes, TrainStateName, RebirthName, ElementSkinName, ChapterName, ChapterDes, ChapterDess, GuardTips, GuardChoose, Step, CapitalType,
        ElementSkillType, InstanceName, InstanceReward, AAName, AADesc, CrossStage, Chapter, SkillExpDesc, SkillExpDecc, Steps, SkillForm, RaidStage,
        Challengeplies, BossUnLock, DownLoad, SevenDayName, ServantSkillUnlock, OPATitle1, OPATitle2, OPAName, OPADec1, OPADec2,
        WeeklyTaskScoreReward, RedPacket, Source, ShopName, KnowledgeInstanceName, FastNoticeTitle, FastNoticeContent, FastNoticeBtnContent, CallHelp,
        LoadingTip, GodKill, GVoiceError, AdmireTitle, AdmirePoem, AdmireChat, TeamDemonPalace, ChallengeAbyss, SingleZoneTip, MuhonName, MuhonDec,
        MuhonCategory, BeastName, BeastColor, BeastPos, BeastDebrisName, BeastDebrisDec, OPAGuildName, OPAGuildDesc, BattleEntryWeekDay, SceneDesc,
        /// <summary>
        /// One family's name may begin another's, and then keys can meet: CommonLocalfangchenmi
        /// with "1" and CommonLocal with "fangchenmi1" read the same row.
        /// </summary>
        GiftPackageName, LimitGiftVip, CommonLocalfangchenmi, CommonLocalSourceGod, SpiritEquipName, SpiritEquipDec, SpiritEquiptype,
        /// <summary>
        /// With Null the key is the whole row ID. StringValue takes the names before it and adds
        /// one empty string in its place, so a family added behind Null would have an index beyond
        /// the end of the array.
        /// </summary>
        SpiritEquipprobability, ChaosNpcName, ChapterSteps, Null,
    }

    /// <summary>What the keys of each family begin with; those of <see cref="StringType.Null"/> with nothing.</summary>
    public static readonly string[] StringValue = [.. Enum.GetNames<StringType>()[..(int)StringType.Null], ""];
}
