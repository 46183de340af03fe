#pragma once

// Keys of rows in the global table of texts. For a colouring game that has that table.
namespace ColorGlobalStringConfigKey {
constexpr const char* chapter_2d_img_path = "chapter_2d_img_path";
constexpr const char* chapter_templet_path = "chapter_templet_path";
constexpr const char* room_path = "room_path";
constexpr const char* item_path = "item_path";
constexpr const char* item_icon_path = "item_icon_path";
constexpr const char* scene_animatior_path = "scene_animatior_path";
constexpr const char* scene_gfx_path = "scene_gfx_path";
constexpr const char* room_animator_path = "room_animator_path";
constexpr const char* room_bgm_path = "room_bgm_path";
constexpr const char* portrait_path = "portrait_path";
constexpr const char* facebook_url_ios = "facebook_url_ios";
constexpr const char* facebook_url = "facebook_url";
constexpr const char* facebook_page_id = "facebook_page_id";
constexpr const char* gpstore_url = "gpstore_url";
constexpr const char* appstore_url = "appstore_url";
constexpr const char* notification_time = "notification_time";
constexpr const char* notification_days = "notification_days";
constexpr const char* link_fb_reward = "link_fb_reward";
constexpr const char* bind_apple_reward = "link_apple_reward";
constexpr const char* clean_icon_path = "clean_icon_path";
constexpr const char* room_rv_reward = "room_rv_reward";
}  // namespace ColorGlobalStringConfigKey
