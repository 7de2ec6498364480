namespace Vela.Client;

public partial class Avatar
{
    /// <summary>Every bone that a figure may have. Skins name their bones by their place here.</summary>
    public static readonly string[] BoneNames =
    [
        "Bip001", "Bip001 Pelvis", "Bip001 L Thigh", "Bip001 L Calf", "Bip001 L Foot", "Bip001 L Toe0", "Bip001 R Thigh", "Bip001 R Calf",
        "Bip001 R Foot", "Bip001 R Toe0", "Bip001 Spine", "Bip001 Spine1", "back01", "back02", "back03", "Bip001 L Clavicle", "Bip001 L UpperArm",
        "Bip001 L Forearm", "Bip001 L Hand", "Bip001 L Finger0", "Bip001 L Finger01", "Bip001 L Finger1", "Bip001 L Finger11", "weapon02",
        "Bone_ArmL_A01", "Bone_ArmL_A02", "Bone_ArmL_A03", "Bone_ArmL_A04", "Bip001 L ForeTwist", "Bone_ArmL_B01", "Bone_ArmL_B02",
        "Bip001 LUpArmTwist", "Bone_ArmL_C01", "Bip001 Neck", "Bip001 Head", "Bone_Head_A01", "Bone_Head_A02", "Bone_Head_A03", "Bone_Head_A04",
        "Bone_Head_B01", "Bone_Head_B02", "Bone_Head_B03", "Bone_Head_B04", "Bone_HeadL_A01", "Bone_HeadL_A02", "Bone_HeadL_A03", "Bone_HeadL_A04",
        "Bone_HeadR_A01", "Bone_HeadR_A02", "Bone_HeadR_A03", "Bone_HeadR_A04", "Bip001 R Clavicle", "Bip001 R UpperArm", "Bip001 R Forearm",
        "Bip001 R Hand", "Bip001 R Finger0", "Bip001 R Finger01", "Bip001 R Finger1", "Bip001 R Finger11", "weapon01", "Bone_ArmR_A01",
        "Bone_ArmR_A02", "Bone_ArmR_A03", "Bone_ArmR_A04", "Bip001 R ForeTwist", "Bone_ArmR_B01", "Bone_ArmR_B02", "Bip001 RUpArmTwist",
        "Bone_ArmR_C01", "Bone_ Spine_A01", "Bone_ Spine_B01", "Bone_ Spine_B02", "Bone_ Spine_B03", "Bone_ Spine_B04", "Bone_ Spine_B05",
        "Bone_ SpineL_A01", "Bone_ SpineL_A02", "Bone_ SpineR_A01", "Bone_ SpineR_A02", "eff_hurt", "Bone_Pelvis_A01", "Bone_Pelvis_A02",
        "Bone_Pelvis_A03", "Bone_Pelvis_B01", "Bone_Pelvis_B02", "Bone_Pelvis_B03", "Bone_Pelvis_B04", "Bone_PelvisL_A01", "Bone_PelvisL_A02",
        "Bone_PelvisL_A03", "Bone_PelvisL_B01", "Bone_PelvisL_B02", "Bone_PelvisL_B03", "Bone_PelvisL_C01", "Bone_PelvisL_C02", "Bone_PelvisL_C03",
        "Bone_PelvisL_C04", "Bone_PelvisL_D01", "Bone_PelvisR_A01", "Bone_PelvisR_A02", "Bone_PelvisR_A03", "Bone_PelvisR_B01", "Bone_PelvisR_B02",
        "Bone_PelvisR_B03", "Bone_PelvisR_C01", "Bone_PelvisR_C02", "Bone_PelvisR_C03", "Bone_PelvisR_C04", "Bone_PelvisR_D01", "Bip001 L Toe",
        "Bip001 L Toe0Nub", "Bip001 R Toe", "Bip001 R Toe0Nub", "Bip001 L Finger0Nub", "bone_armL_H01", "bone_armL_H02", "bone_armL_a01",
        "bone_L_a02", "bone_L_a03", "Bip001 HeadNub", "Bone_eye", "bone_handR_a01", "bone_handR_a02", "bone_handR_a03", "bone_headB_a01",
        "bone_headB_a02", "bone_headB_a03", "bone_headB_a04", "bone_headL_a01", "bone_headL_a02", "bone_headL_a03", "Bip001 R Finger0Nub",
        "bone_armR_H01", "bone_armR_H02", "bone_R_a01", "bone_R_a02", "bone_R_a03", "Bone052", "Bone053", "bone_bodyB_a01", "bone_bodyB_a02",
        "bone_bodyB_a03", "bone_bodyB_a04", "Bone055", "Bone060", "Bone061", "Bone062", "Bone060(mirrored)", "Bone061(mirrored)",
        "Bone062(mirrored)", "bone_pelvisB_a01", "bone_pelvisB_a02", "bone_pelvisB_a03", "bone_pelvisL_a01", "Bone058", "Bone059", "bone_eye",
        "bone_pelvisR_a01", "bone_pelvisR_a02", "bone_pelvisR_a03", "Bone001", "Bone002", "Bone004", "Bone005", "Bone_ArmR_B03", "Bone_ArmL_B03",
        "Bone_PelvisL_A04", "Bone_PelvisL_B04", "Bone_PelvisR_A04", "Bone_PelvisR_B04", "Bone_PelvisR_C05", "Bone_PelvisL_C05", "Bone_Pelvis_B05",
        "Bone_ArmR_C02", "Bone_ArmL_C02", "Bone_HeadL_B01", "Bone_HeadL_B02", "Bone_HeadL_B03", "Bone_HeadR_B01", "Bone_HeadR_B02", "Bone_HeadR_B03",
        "Bone_SpineL_A01", "Bone_SpineL_A02", "Bone_SpineL_A03", "Bone_SpineR_A01", "Bone_SpineR_A02", "Bone_SpineR_A03", "Bone_Pelvis_A04",
        "Bone_HeadR_B04", "Bone_HeadL_B04", "Bone_ArmR_B04", "Bone_ArmL_B04", "Bone_SpineL_B01", "Bone_SpineL_B02", "Bone_SpineL_B03",
        "Bone_SpineL_B04", "Bone_SpineL_B05", "Bone_SpineR_B01", "Bone_SpineR_B02", "Bone_SpineR_B03", "Bone_SpineR_B04", "Bone_SpineR_B05",
    ];
}
